using Backend.Inbox;
using Backend.Journeys;
using Backend.RemoteActions;
using Backend.SpinWheels;
using Backend.Support;
using Game.Account.Configuration;
using Protos;

namespace Backend.Web;

/// <summary>How the JSON among <see cref="EditedFiles"/> is written that this server reads for itself.</summary>
public static class EditedFormats
{
    /// <summary>By the names of the files.</summary>
    /// <param name="names">What they can name; without it, they may name anything.</param>
    public static IReadOnlyDictionary<string, EditedFormat> All(KnownNames? names) => new Dictionary<string, EditedFormat>
    {
        [RuleBook.File] = new(RulePlan.Descriptor) { Entries = [RuleTrigger.Descriptor, PlannedRule.Descriptor, RuleCriterion.Descriptor, RuleAction.Descriptor], Checks = names == null ? [] : RuleBook.Check(names), CheckParts = static plan => RuleBook.CheckParts((RulePlan)plan) },
        [RuleBook.SwitchesFile] = new(RuleSwitches.Descriptor) { SkipsUnknownNames = true },
        [JourneyBook.File] = new(JourneyPlan.Descriptor) { Entries = [PlannedJourney.Descriptor], Checks = names == null ? [] : JourneyBook.Check(names), CheckParts = static _ => JourneyBook.CheckParts() },
        [SpinWheelBook.File] = new(SpinWheelsPlan.Descriptor) { Entries = [PlannedWheels.Descriptor], Checks = names == null ? [] : SpinWheelBook.Check(names) },
        [SupportBook.File] = new(SupportPages.Descriptor) { IgnoresCase = true, SkipsUnknownNames = true, Checks = [EditedCheck.Of<SupportPages>(SupportBook.Check)] },
        [NewsBook.File] = new(NewsPlan.Descriptor) { Only = "news", Entries = [PlannedNews.Descriptor], SkipsUnknownNames = true, Checks = [EditedCheck.Of<PlannedNews>(NewsBook.Check), NumberCheck.Create()] },
    };
}
