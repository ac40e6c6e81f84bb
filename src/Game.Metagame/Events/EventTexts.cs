/*
 * Builds localization keys from the fields of events and tasks, and turns them into text. Event
 * texts go through FindText, which tries a key for the group and then one that includes the
 * arguments; its callers supply the fallback when neither exists. Task texts start from
 * GetLocalizationKey, whose arguments are themselves keys and are localized before they fill the
 * placeholders.
 */
using Game.Account.Events;
using Game.Platform.Texts;
using Protos;

namespace Game.Metagame.Events;

/// <summary>The texts of live events and their tasks.</summary>
public static class EventTexts
{
    private const string AnyEvent = "special_event";
    private const string BonusColor = "#D4FDA3";

    extension(Event evt)
    {
        public string LocalizedHeader(TextProcessingMode mode = TextProcessingMode.None)
        {
            if (!evt.IsSpecial)
                return evt.FindText("header", mode, TextProcessingMode.AllUpperCase) ?? Localize(AnyEvent, mode);

            // Special events are named by their pack, not their group, so they bypass FindText.
            var key = $"liveops_event_header_{evt.Pack}".ToLowerInvariant();
            return LocalizationManager.ContainsKey(key) ? Localize(key) : Localize(AnyEvent, mode);
        }

        /// <returns>The description; empty if there is none. It does not promise prizes of a special event to players who have won them all.</returns>
        public string LocalizedDescription() => evt.IsSpecial && evt.HasReachedAllMilestones() ? Localize("events_all_prizes") : evt.FindText("description", TextProcessingMode.None, TextProcessingMode.AllLowerCase) ?? "";

        // Returns null if the texts have neither key, which lets the header fall back to a general
        // name and the description to an empty string.
        private string? FindText(string what, TextProcessingMode mode, TextProcessingMode argumentMode)
        {
            var groupKey = $"liveops_event_{what}_{evt.Group}".ToLowerInvariant();
            // For "header", group "g" and arguments "a" and "b", the keys are
            // "liveops_event_header_g" and "liveops_event_header_g_a_b".
            var argumentKey = $"{groupKey}_{string.Join('_', evt.GroupArguments)}".ToLowerInvariant();
            // The order matters: the key of the group wins if both exist.
            var key = Array.Find([groupKey, argumentKey], LocalizationManager.ContainsKey);
            var isAboutCharacters = evt.Group is EventGroup.Char or EventGroup.Gameplay;
            // Character ids need their key prefix first; other arguments already serve as keys.
            // The query is lazy, so nothing is localized when no key was found.
            var arguments = evt.GroupArguments.Select(argument => Localize(isAboutCharacters ? NameOf(argument) : argument, argumentMode));
            return key == null ? null : Localize(key, mode, [.. arguments]);
        }
    }

    extension(EventTask task)
    {
        public string LocalizedDescription()
        {
            var (key, arguments) = task.GetLocalizationKey();
            return Localize(key, [.. arguments.Select(static argument => Localize(argument, TextProcessingMode.AllLowerCase))]);
        }

        /// <summary>The points for fulfilling the task once, with the bonus points.</summary>
        public string LocalizedPoints() => Localize("live_ops_event_task_points_amount", task.PointsBase, task.BonusPoints > 0 ? $"<color={BonusColor}> + {task.BonusPoints} </color>" : "");

        /// <summary>The key of the task's text, and the values for its placeholders.</summary>
        public (string Key, IReadOnlyList<string> Arguments) GetLocalizationKey() => task.Type switch
        {
            EventTaskRules.Kill => (task.NameKey, [.. task.GetCharacterKeys(), .. task.GetModeKeys()]),
            EventTaskRules.Placement => (task.NameKey, [.. task.GetModeKeys()]),
            EventTaskRules.KillGuard => ("event_kill_guard_task", []),
            EventTaskRules.OpenChest => ($"open_{task.ChestType}", []),
            EventTaskRules.HelpChest => ($"event_chest_help_{task.HelpAction}", []),
            EventTaskRules.FinishMission => ($"event_finish_mission_mission_arg_{task.MissionKind}", []),
            _ => (task.NameKey, []),
        };

        // Yields opponent, played character, then skin. Empty ones are skipped, so later values
        // move up a placeholder.
        private IEnumerable<string> GetCharacterKeys()
        {
            foreach (var charId in new[] { task.Opponent, task.PlayedChar }.Where(static charId => charId.Length > 0))
                yield return NameOf(charId);

            // The skin "cat_red" gives the key "skin_fox_red".
            if (task.Skin.Length > 0)
                yield return $"skin_{task.Skin.Replace("cat_", "fox_", StringComparison.Ordinal)}";
        }

        // Any mode but "solo" and "duo" adds no argument.
        private IEnumerable<string> GetModeKeys() => task.Mode is "solo" or "duo" ? [$"match_game_mode_{task.Mode}"] : [];
    }

    public static string GetCurrencyLocalizedName(string currencyId) => StringUtils.GetLocalizedStringWithFallbackWithPreprocessing($"seasonal_currency_{currencyId}", "seasonal_currency_event_default", TextProcessingMode.None);

    private static string NameOf(string charId) => $"character_{charId}";
}
