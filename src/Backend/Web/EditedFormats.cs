/*
 * Maps the name of an editable JSON file to the format that the server checks it against: the
 * Protobuf message it holds, the entries inside it, and the checks to run. EditedPlans builds this
 * table once and picks a file's format from it by name, so a file without an entry here cannot be
 * read there. The general checks come before the file's own.
 */
using Backend.Inbox;
using Backend.Journeys;
using Backend.RemoteActions;
using Backend.SpinWheels;
using Backend.Support;
using Game.Account.Configuration;
using Protos;

namespace Backend.Web;

/// <summary>The formats of those JSON files among the <see cref="EditedFiles"/> that the server itself reads.</summary>
public static class EditedFormats
{
    /// <summary>The formats by file name.</summary>
    /// <param name="names">The names that the files may refer to; null to allow any.</param>
    public static IReadOnlyDictionary<string, EditedFormat> All(KnownNames? names) => FindSpecial(names).ToDictionary(static file => file.Key, static file => file.Value with { Checks = [.. EditedCheck.General, .. file.Value.Checks] });

    /// <summary>
    /// Without names, the checks that compare a file with them drop out: journeys and wheels keep
    /// none of their own, while rules keep CheckOperations. The checks for support and news need no
    /// names and stay.
    /// </summary>
    private static Dictionary<string, EditedFormat> FindSpecial(KnownNames? names) => new()
    {
        [RuleBook.File] = new(RulePlan.Descriptor) { Entries = [RuleTrigger.Descriptor, PlannedRule.Descriptor, RuleCriterion.Descriptor, RuleAction.Descriptor], Checks = [RuleBook.CheckOperations(), .. names == null ? [] : RuleBook.Check(names)], CheckParts = plan => RuleBook.CheckParts((RulePlan)plan, names) },
        [RuleBook.SwitchesFile] = new(RuleSwitches.Descriptor) { SkipsUnknownNames = true },
        [JourneyBook.File] = new(JourneyPlan.Descriptor) { Entries = [PlannedJourney.Descriptor], Checks = names == null ? [] : JourneyBook.Check(names), CheckParts = static _ => JourneyBook.CheckParts() },
        [SpinWheelBook.File] = new(SpinWheelsPlan.Descriptor) { Entries = [PlannedWheels.Descriptor], Checks = names == null ? [] : SpinWheelBook.Check(names), CheckParts = static _ => SpinWheelBook.CheckParts() },
        [SupportBook.File] = new(SupportPages.Descriptor) { IgnoresCase = true, SkipsUnknownNames = true, Checks = [EditedCheck.Of<SupportPages>(SupportBook.Check)] },
        [NewsBook.File] = new(NewsPlan.Descriptor) { Only = "news", Entries = [PlannedNews.Descriptor], SkipsUnknownNames = true, Checks = [EditedCheck.Of<PlannedNews>(NewsBook.Check)] },
    };
}
