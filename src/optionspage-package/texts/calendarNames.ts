/** Months from January and days from Sunday, separated by commas: papers can replace each list in their own texts. */
export const calendarNames = {
  en: {
    str_month_names: 'January,February,March,April,May,June,July,August,September,October,November,December',
    str_month_names_short: 'Jan,Feb,Mar,Apr,May,Jun,Jul,Aug,Sep,Oct,Nov,Dec',
    str_day_names: 'Sunday,Monday,Tuesday,Wednesday,Thursday,Friday,Saturday',
    str_day_names_short: 'Sun,Mon,Tue,Wed,Thu,Fri,Sat',
  },
  it: {
    str_month_names:
      'gennaio,febbraio,marzo,aprile,maggio,giugno,luglio,agosto,settembre,ottobre,novembre,dicembre',
    str_month_names_short: 'gen,feb,mar,apr,mag,giu,lug,ago,set,ott,nov,dic',
    str_day_names: 'domenica,lunedì,martedì,mercoledì,giovedì,venerdì,sabato',
    str_day_names_short: 'dom,lun,mar,mer,gio,ven,sab',
  },
  de: {
    str_month_names: 'Januar,Februar,März,April,Mai,Juni,Juli,August,September,Oktober,November,Dezember',
    str_month_names_short: 'Jan,Feb,Mär,Apr,Mai,Jun,Jul,Aug,Sep,Okt,Nov,Dez',
    str_day_names: 'Sonntag,Montag,Dienstag,Mittwoch,Donnerstag,Freitag,Samstag',
    str_day_names_short: 'So,Mo,Di,Mi,Do,Fr,Sa',
  },
  'fr-FR': {
    str_month_names: 'janvier,février,mars,avril,mai,juin,juillet,août,septembre,octobre,novembre,décembre',
    str_month_names_short: 'janv.,févr.,mars,avr.,mai,juin,juil.,août,sept.,oct.,nov.,déc.',
    str_day_names: 'dimanche,lundi,mardi,mercredi,jeudi,vendredi,samedi',
    str_day_names_short: 'dim.,lun.,mar.,mer.,jeu.,ven.,sam.',
  },
  'nl-NL': {
    str_month_names:
      'januari,februari,maart,april,mei,juni,juli,augustus,september,oktober,november,december',
    str_month_names_short: 'jan,feb,mrt,apr,mei,jun,jul,aug,sep,okt,nov,dec',
    str_day_names: 'zondag,maandag,dinsdag,woensdag,donderdag,vrijdag,zaterdag',
    str_day_names_short: 'zo,ma,di,wo,do,vr,za',
  },
  'es-ES': {
    str_month_names:
      'enero,febrero,marzo,abril,mayo,junio,julio,agosto,septiembre,octubre,noviembre,diciembre',
    str_month_names_short: 'ene,feb,mar,abr,may,jun,jul,ago,sept,oct,nov,dic',
    str_day_names: 'domingo,lunes,martes,miércoles,jueves,viernes,sábado',
    str_day_names_short: 'dom,lun,mar,mié,jue,vie,sáb',
  },
  'ro-RO': {
    str_month_names:
      'ianuarie,februarie,martie,aprilie,mai,iunie,iulie,august,septembrie,octombrie,noiembrie,decembrie',
    str_month_names_short: 'ian.,feb.,mar.,apr.,mai,iun.,iul.,aug.,sept.,oct.,nov.,dec.',
    str_day_names: 'duminică,luni,marți,miercuri,joi,vineri,sâmbătă',
    str_day_names_short: 'dum.,lun.,mar.,mie.,joi,vin.,sâm.',
  },
  sv: {
    str_month_names: 'januari,februari,mars,april,maj,juni,juli,augusti,september,oktober,november,december',
    str_month_names_short: 'jan.,feb.,mars,apr.,maj,juni,juli,aug.,sep.,okt.,nov.,dec.',
    str_day_names: 'söndag,måndag,tisdag,onsdag,torsdag,fredag,lördag',
    str_day_names_short: 'sön,mån,tis,ons,tors,fre,lör',
  },
  da: {
    str_month_names: 'januar,februar,marts,april,maj,juni,juli,august,september,oktober,november,december',
    str_month_names_short: 'jan.,feb.,mar.,apr.,maj,jun.,jul.,aug.,sep.,okt.,nov.,dec.',
    str_day_names: 'søndag,mandag,tirsdag,onsdag,torsdag,fredag,lørdag',
    str_day_names_short: 'søn.,man.,tirs.,ons.,tors.,fre.,lør.',
  },
  'pt-PT': {
    str_month_names:
      'janeiro,fevereiro,março,abril,maio,junho,julho,agosto,setembro,outubro,novembro,dezembro',
    str_month_names_short: 'jan.,fev.,mar.,abr.,mai.,jun.,jul.,ago.,set.,out.,nov.,dez.',
    str_day_names: 'domingo,segunda-feira,terça-feira,quarta-feira,quinta-feira,sexta-feira,sábado',
    str_day_names_short: 'dom.,seg.,ter.,qua.,qui.,sex.,sáb.',
  },
  'nn-NO': {
    str_month_names: 'januar,februar,mars,april,mai,juni,juli,august,september,oktober,november,desember',
    str_month_names_short: 'jan,feb,mar,apr,mai,jun,jul,aug,sep,okt,nov,des',
    str_day_names: 'søndag,måndag,tysdag,onsdag,torsdag,fredag,laurdag',
    str_day_names_short: 'søn,mån,tys,ons,tor,fre,lau',
  },
  'nb-NO': {
    str_month_names: 'januar,februar,mars,april,mai,juni,juli,august,september,oktober,november,desember',
    str_month_names_short: 'jan,feb,mar,apr,mai,jun,jul,aug,sep,okt,nov,des',
    str_day_names: 'søndag,mandag,tirsdag,onsdag,torsdag,fredag,lørdag',
    str_day_names_short: 'søn.,man.,tir.,ons.,tor.,fre.,lør.',
  },
  ar: {
    str_month_names: 'يناير,فبراير,مارس,أبريل,مايو,يونيو,يوليو,أغسطس,سبتمبر,أكتوبر,نوفمبر,ديسمبر',
    str_month_names_short: 'يناير,فبراير,مارس,أبريل,مايو,يونيو,يوليو,أغسطس,سبتمبر,أكتوبر,نوفمبر,ديسمبر',
    str_day_names: 'الأحد,الاثنين,الثلاثاء,الأربعاء,الخميس,الجمعة,السبت',
    str_day_names_short: 'أحد,اثنين,ثلاثاء,أربعاء,خميس,جمعة,سبت',
  },
  sl: {
    str_month_names: 'januar,februar,marec,april,maj,junij,julij,avgust,september,oktober,november,december',
    str_month_names_short: 'jan.,feb.,mar.,apr.,maj,jun.,jul.,avg.,sep.,okt.,nov.,dec.',
    str_day_names: 'nedelja,ponedeljek,torek,sreda,četrtek,petek,sobota',
    str_day_names_short: 'ned.,pon.,tor.,sre.,čet.,pet.,sob.',
  },
}
