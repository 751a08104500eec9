#!/usr/bin/python3
"""The window that WebDriver drives. WebKit's own one for tests keeps nothing on the device."""
import sys
import gi

gi.require_version('Gtk', '3.0')
gi.require_version('WebKit2', '4.1')
from gi.repository import Gtk, WebKit2

folder, *features = sys.argv[1:]
data = WebKit2.WebsiteDataManager(base_data_directory=folder, base_cache_directory=folder)
context = WebKit2.WebContext(website_data_manager=data)
settings = WebKit2.Settings()
known = WebKit2.Settings.get_all_features()
for feature in (known.get(place) for place in range(known.get_length())):
    if feature.get_identifier() in features:
        settings.set_feature_enabled(feature, True)


def open_view(_session):
    return show(WebKit2.WebView(web_context=context, settings=settings, is_controlled_by_automation=True))


def open_from(view, _action):
    return show(WebKit2.WebView(related_view=view, settings=settings))


def show(view):
    view.connect('create', open_from)
    window = Gtk.Window()
    window.add(view)
    window.show_all()
    return view


def start(_context, session):
    # Without a name and a version the driver refuses it.
    info = WebKit2.ApplicationInfo()
    info.set_name('WebKitWindow')
    info.set_version(1, 0, 0)
    session.set_application_info(info)
    session.connect('create-web-view', open_view)


context.connect('automation-started', start)
context.set_automation_allowed(True)
Gtk.main()
