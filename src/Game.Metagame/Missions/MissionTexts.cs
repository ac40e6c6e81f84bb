using System.Text.RegularExpressions;
using Game.Account.Missions;
using Game.Platform.Texts;
using Protos;

namespace Game.Metagame.Missions;

/// <summary>Texts that tell players the goal of a mission.</summary>
public static partial class MissionTexts
{
    extension(MetagameMission mission)
    {
        public string GetMissionNameLocalized() => GetName($"mission_name_{mission.Type}", mission.ScoreToComplete, mission.Data.Arguments);

        /// <summary>The text without the colour tags around its numbers.</summary>
        public string GetMissionNameLocalizedUnformatted() => ColorTag().Replace(mission.GetMissionNameLocalized(), "");

        /// <summary>The text with another colour for its numbers.</summary>
        public string GetMissionNameLocalizedWithColor(Color color) => ColorStart().Replace(mission.GetMissionNameLocalized(), $"<color={color}>");
    }

    /// <summary>The goal of a saga map mission.</summary>
    public static string GetMissionNameLocalized(this SagaMapMission mission) =>
        GetName(mission is { Type: MetagameMissionsType.WinRound, TargetScore: > 1 } ? "mission_name_win_rounds" : $"mission_name_{mission.Type}", mission.TargetScore, mission.Arguments);

    /// <summary>The text without colour tags.</summary>
    public static string GetMissionNameLocalizedUnformatted(this SagaMapMission mission) => ColorTag().Replace(mission.GetMissionNameLocalized(), "");

    /// <param name="arguments">The characters that the mission is about. The text contains them in the order of their keys.</param>
    private static string GetName(string key, int target, IEnumerable<KeyValuePair<string, string>> arguments)
    {
        var characters = arguments.OrderBy(static argument => argument.Key, StringComparer.Ordinal).Select(static argument => Localize($"character_{argument.Value}", TextProcessingMode.AllLowerCase));
        return Localize(target == 1 && LocalizationManager.ContainsKey($"{key}_singular") ? $"{key}_singular" : key, [target, .. characters]);
    }

    [GeneratedRegex("<.*?color.*?>")]
    private static partial Regex ColorTag();

    [GeneratedRegex("<color.*?>")]
    private static partial Regex ColorStart();
}
