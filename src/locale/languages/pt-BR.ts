/** The Portuguese of Portugal, where Brazil says the same. */
import type { Translation } from '../english'
import { texts as portuguese } from './pt-PT'

export { default as dates } from 'dayjs/locale/pt-br'

/**
 * Takes all texts of pt-PT and replaces those that follow the spread, which must therefore stay in
 * front. "btn_login" is "Entrar" from here, while "btn_link" is whatever pt-PT says. A new text
 * there needs nothing here unless Brazil words it differently. {{server}} and {{developerName}}
 * are filled by name and can't be translated, and the last tip quotes labels of the menu, so it
 * has to follow them when they change.
 */
export const texts: Translation = {
  ...portuguese,
  msg_open_from: 'Deseja abrir um jornal de {{server}}?',
  msg_open_here:
    'O jornal está aberto em outra janela. Deseja fechá-lo lá e abrir aqui um jornal de {{server}}?',
  msg_zip_not_found: 'Nenhum CEP encontrado para esta localização',
  btn_login: 'Entrar',
  btn_logout: 'Sair',

  str_contact_info: 'Contato:',

  job_full_time: 'Período integral',
  job_part_time: 'Meio período',
  android_location_usage_message: 'A localização serve para mostrar resultados da região onde você mora',
  enable_debug_overlay: 'Habilitar o depurador',
  reader_app_text:
    'Contas e compras feitas fora deste app serão gerenciadas pelo desenvolvedor “{{developerName}}”. Sua conta da App Store, a forma de pagamento salva e os recursos relacionados, como gerenciamento de assinaturas e pedidos de reembolso, não estarão disponíveis. A Apple não é responsável pela privacidade nem pela segurança das transações feitas com esse desenvolvedor.',
  reader_app_title:
    'Você está prestes a sair do app e abrir um site externo. Suas transações deixarão de ser feitas com a Apple.',
  user_tip_download:
    'para baixar sempre as edições completas e ler offline, escolha “Mais” > “Preferências” e, em “Rede”, “Modo offline”',
}
