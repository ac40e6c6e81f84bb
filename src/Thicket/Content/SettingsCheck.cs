using System.Globalization;
using Game.Account.Configuration;
using Game.Match.Rulesets;
using Game.Platform.Device;
using Protos;

namespace Thicket.Content;

/// <summary>Finds modes without a ruleset or arena, and a build without a valid number.</summary>
internal static partial class SettingsCheck
{
    private const string Build = "BuildInfo";

    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>The rulesets of the game; empty while their file is invalid, which is reported elsewhere.</summary>
    private static RulesetsData Rulesets => Assets.Load<RulesetsData>(nameof(RulesetsData)) is { } rulesets && rulesets.Exists() ? rulesets : new RulesetsData();

    private static IReadOnlyList<string> Modes => [.. Rulesets.Rulesets.Select(static ruleset => ruleset.RulesetName)];

    /// <summary>Checks the modes that account servers offer.</summary>
    public static EditedCheck OfModes()
    {
        var modes = Modes;
        return EditedCheck.Of<DataGameMode>(mode => modes.Count == 0 || modes.Contains(mode.Key) ? [] : [EditedMistake.Unknown(DataGameMode.KeyFieldNumber, "mode", mode.Key, modes)]);
    }

    public static IEnumerable<string> Find()
    {
        var modes = Modes;
        foreach (var festival in Rulesets.Festivals.Where(festival => !modes.Contains(festival.Mode)))
            yield return Blame(nameof(RulesetsData), festival.Mode, $"There is no mode \"{festival.Mode}\"{ContentProblem.Hint(festival.Mode, modes)}");

        foreach (var arena in Rulesets.Rulesets.Select(static ruleset => ruleset.ArenaSceneName).Distinct().Where(static arena => !Assets.Main.Contains(arena)))
            yield return Blame(nameof(RulesetsData), $"\"{arena}\"", $"There is no arena \"{arena}\"{ContentProblem.Hint(arena, Assets.Main.AssetNames)}");

        // Servers refuse old builds, and treat an invalid number as the oldest build of all.
        const string Number = nameof(BuildInfoData.BuildNumber);
        if (Assets.LoadText(Build) is { } text && BuildInfoData.Load(text).BuildNumber is var build && !uint.TryParse(build, NumberStyles.None, CultureInfo.InvariantCulture, out _))
            yield return Blame(Build, Number, $"{Number} has to be a whole number, and not \"{build}\".");
    }

    private static string Blame(string asset, string word, string text) => $"{Assets.Main.Blame(asset, word, text) ?? new ContentProblem(asset, 1, text)}";
}
