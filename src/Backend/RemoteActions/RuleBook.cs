using System.Text.Json;
using System.Text.Json.Nodes;
using Backend.Hosting;
using Backend.Web;
using Game.Account.Configuration;
using Game.Account.RemoteActions;
using Google.Protobuf;

namespace Backend.RemoteActions;

/// <summary>Reads the rules that operators edit. Rules with mistakes are left
/// out: a rule without its criteria would apply to all players.</summary>
internal sealed class RuleBook(World world)
{
    /// <summary>The file with the rules. Clients request it repeatedly.</summary>
    public const string File = "rules.json";

    /// <summary>The file with the settings of the rules, which clients receive at login.</summary>
    public const string SwitchesFile = "remote-actions.json";

    private const string NoRules = "{}";
    private const string PopupAction = "liveops-popup";

    private readonly EditedPlans _plans = world.Get<EditedPlans>();
    private EditedJson? _rules;
    private string? _text;

    /// <summary>Finds comparisons that clients would count as fulfilled for everybody.</summary>
    public static EditedCheck CheckOperations() => EditedCheck.Of<RuleCriterion>(static criterion => RulesCheck.FindMistake(RulesCheck.ReadOperation(criterion.Operation), "switches off its rules") is { } mistake
        ? [new EditedMistake(RuleCriterion.OperationFieldNumber, $"criterion {criterion.Id} {mistake}")]
        : []);

    /// <summary>Finds events, offers and popups that do not exist. Rules with them would wait for ever, or do nothing.</summary>
    public static IReadOnlyList<EditedCheck> Check(KnownNames names)
    {
        var operands = new OperandCheck(names, RuleCriterion.OperationFieldNumber);
        return
        [
            EditedCheck.Of<RuleTrigger>(trigger => names.CheckEvent(RuleTrigger.EventNameFieldNumber, trigger.EventName)),
            EditedCheck.Of<RuleCriterion>(criterion => operands.Find(RulesCheck.ReadOperation(criterion.Operation))),
            EditedCheck.Of<RuleAction>(CheckAction),
        ];

        IEnumerable<EditedMistake> CheckAction(RuleAction action) => action.Type switch
        {
            PopupAction => FindPopup(action.Payload) is { } popup ? names.CheckPopup(RuleAction.PayloadFieldNumber, popup) : [new EditedMistake(RuleAction.PayloadFieldNumber, $"a {PopupAction} needs a payload with its \"popupId\".")],
            _ when names.Offers.Contains(action.Type) => [],
            _ => [EditedMistake.Unknown(RuleAction.TypeFieldNumber, "type", action.Type, names.Offers.Append(PopupAction))],
        };
    }

    /// <summary>Finds references to missing criteria, actions and parameters of events, and duplicate ids.</summary>
    /// <param name="names">Null to allow any parameter.</param>
    public static IReadOnlyList<EditedCheck> CheckParts(RulePlan plan, KnownNames? names)
    {
        var (criteria, actions) = (plan.Criteria.Select(static criterion => criterion.Id).ToHashSet(), plan.Actions.Select(static action => action.Id).ToHashSet());
        return
        [
            EditedCheck.Of<PlannedRule>(FindMissing),
            EditedCheck.Of<RuleCriterion>(FindUncounted),
            EditedCheck.Of<RuleCriterion>(FindStrangers),
            EditedCheck.Once<RuleTrigger, string>(RuleTrigger.EventNameFieldNumber, static trigger => trigger.EventName, static trigger => $"another trigger is for \"{trigger.EventName}\", and its rules do not count."),
            EditedCheck.Once<RuleCriterion, int>(RuleCriterion.IdFieldNumber, static criterion => criterion.Id, static criterion => $"another criterion has the id {criterion.Id}, and does not count."),
            EditedCheck.Once<RuleAction, int>(RuleAction.IdFieldNumber, static action => action.Id, static action => $"another action has the id {action.Id}, and does not count."),
            EditedCheck.Of<RuleTrigger>(static trigger => trigger.Rules.GroupBy(static rule => rule.Id).Where(static same => same.Count() > 1).Select(static same => new EditedMistake(RuleTrigger.RulesFieldNumber, $"two rules have the id {same.Key}, and only the first counts."))),
        ];

        // The counter of an action that never runs stays 0, so the limit that the criterion sets would not hold.
        IEnumerable<EditedMistake> FindUncounted(RuleCriterion criterion) =>
            from operand in RulesCheck.ReadOperation(criterion.Operation)
            where CriteriaFieldFetcher.FindCountedAction(operand) is { } action && !actions.Contains(action)
            select new EditedMistake(RuleCriterion.OperationFieldNumber, $"\"{operand}\" counts an action that does not exist.");

        // Each event has its own parameters, and several triggers may use the same criterion.
        IEnumerable<EditedMistake> FindStrangers(RuleCriterion criterion) =>
            from trigger in plan.Triggers
            where trigger.Rules.Any(rule => rule.Criteria.Any(part => part.Id == criterion.Id))
            from mistake in FindUnknownParameters(names, trigger, criterion)
            select mistake;

        IEnumerable<EditedMistake> FindMissing(PlannedRule rule)
        {
            foreach (var part in rule.Criteria.Where(part => !criteria.Contains(part.Id)))
                yield return new EditedMistake(PlannedRule.CriteriaFieldNumber, $"there is no criterion {part.Id}.");

            if (!actions.Contains(rule.Action?.Id ?? 0))
                yield return new EditedMistake(PlannedRule.ActionFieldNumber, $"there is no action {rule.Action?.Id}.");
        }
    }

    /// <summary>The valid rules as JSON; null if the file has never been valid.</summary>
    public string? Read()
    {
        if (_plans.Read(File) is not { } rules)
            return NoRules;

        if (rules != _rules)
            (_rules, _text) = (rules, rules.Content == null ? null : Choose(rules));

        return _text;
    }

    /// <summary>The settings of the rules; null if the file does not exist or has never been valid.</summary>
    public JsonObject? ReadSwitches() => _plans.Read(SwitchesFile, json => Review((RuleSwitches)json.ToMessage()))?.Content;

    private static IEnumerable<EditedMistake> FindUnknownParameters(KnownNames? names, RuleTrigger trigger, RuleCriterion criterion) =>
        names?.CheckParameters(RuleCriterion.OperationFieldNumber, trigger.EventName, RulesCheck.ReadOperation(criterion.Operation)) ?? [];

    private static string? FindPopup(string payload)
    {
        try
        {
            return JsonNode.Parse(payload, new JsonNodeOptions { PropertyNameCaseInsensitive = true })?["popupId"]?.GetValue<string>();
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    private IEnumerable<string> Review(RuleSwitches switches)
    {
        if (!switches.Enabled)
            yield return $"{SwitchesFile}: all rules are off, since \"enabled\" is not true{(switches.Rules.Count == 0 ? "" : " beside \"rules\"")}.";

        if (switches.Rules.Count == 0 || _plans.Read(File) is not { Content: not null } rules)
            yield break;

        var known = ((RulePlan)rules.ToMessage()).Triggers.SelectMany(static trigger => trigger.Rules).Select(static rule => $"{rule.Id}").ToHashSet();
        foreach (var id in switches.Rules.Keys.Except(known))
            yield return $"{SwitchesFile}: there is no rule \"{id}\" in {File}{(known.Count > 0 ? $", only {string.Join(", ", known)}" : "")}.";
    }

    private string Choose(EditedJson rules)
    {
        var text = rules.Content!.ToJsonString();
        var plan = (RulePlan)rules.ToMessage();
        var isWhole = true;
        foreach (var trigger in plan.Triggers)
        {
            var usable = plan.Criteria.Where(criterion => !FindUnknownParameters(world.Options.Names, trigger, criterion).Any()).Select(static criterion => criterion.Id).ToHashSet();
            foreach (var rule in trigger.Rules.Where(rule => rule.Criteria.Any(criterion => !usable.Contains(criterion.Id))).ToList())
                isWhole &= !trigger.Rules.Remove(rule);
        }

        return isWhole ? text : JsonFormatter.Default.Format(plan);
    }
}
