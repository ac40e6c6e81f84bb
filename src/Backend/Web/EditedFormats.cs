using Backend.Journeys;
using Backend.RemoteActions;
using Backend.SpinWheels;
using Game.Account.Configuration;

namespace Backend.Web;

/// <summary>How the JSON among <see cref="EditedFiles"/> is written that this server reads for itself.</summary>
public static class EditedFormats
{
    /// <summary>By the names of the files.</summary>
    public static IReadOnlyDictionary<string, EditedFormat> All { get; } = new Dictionary<string, EditedFormat>
    {
        [RuleBook.File] = new(RulePlan.Descriptor) { Entries = [RuleTrigger.Descriptor, PlannedRule.Descriptor, RuleCriterion.Descriptor, RuleAction.Descriptor] },
        [RuleBook.SwitchesFile] = new(RuleSwitches.Descriptor) { SkipsUnknownNames = true },
        [JourneyBook.File] = new(JourneyPlan.Descriptor) { Entries = [PlannedJourney.Descriptor] },
        [SpinWheelBook.File] = new(SpinWheelsPlan.Descriptor) { Entries = [PlannedWheels.Descriptor] },
    };
}
