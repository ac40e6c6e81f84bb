using System.Text.Json;
using System.Text.Json.Nodes;
using Backend.Hosting;
using Backend.Web;
using Game.Account.Configuration;
using Game.Account.RemoteActions;
using Google.Protobuf;

namespace Backend.RemoteActions;

/// <summary>The rules as whoever runs the server has written them. What he has mistyped is left out, so that no rule comes to everybody for want of its criteria.</summary>
internal sealed class RuleBook(World world)
{
    /// <summary>Has the rules, and is asked for again and again.</summary>
    public const string File = "rules.json";

    /// <summary>Says how the rules work, and comes with the login.</summary>
    public const string SwitchesFile = "remote-actions.json";

    private const string NoRules = "{}";
    private const string PopupAction = "liveops-popup";

    private readonly EditedPlans _plans = world.Get<EditedPlans>();
    private EditedJson? _rules;
    private EditedJson? _switches;
    private string? _text;

    /// <summary>Finds events, offers and popups that there are not: their rules would wait for ever, or do nothing.</summary>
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

    /// <summary>Finds rules whose criteria or action nobody has written, criteria that make no sense, and ids that two have.</summary>
    public static IReadOnlyList<EditedCheck> CheckParts(RulePlan plan)
    {
        var (criteria, actions) = (plan.Criteria.Select(static criterion => criterion.Id).ToHashSet(), plan.Actions.Select(static action => action.Id).ToHashSet());
        return
        [
            EditedCheck.Of<PlannedRule>(FindMissing),
            EditedCheck.Of<RuleCriterion>(static criterion => RulesCheck.FindMistake(RulesCheck.ReadOperation(criterion.Operation), "is always true") is { } mistake ? [new EditedMistake(RuleCriterion.OperationFieldNumber, $"criterion {criterion.Id} {mistake}")] : []),
            EditedCheck.Once<RuleTrigger, string>(RuleTrigger.EventNameFieldNumber, static trigger => trigger.EventName, static trigger => $"another trigger is for \"{trigger.EventName}\", and its rules do not count."),
            EditedCheck.Once<RuleCriterion, int>(RuleCriterion.IdFieldNumber, static criterion => criterion.Id, static criterion => $"another criterion has the id {criterion.Id}, and does not count."),
            EditedCheck.Once<RuleAction, int>(RuleAction.IdFieldNumber, static action => action.Id, static action => $"another action has the id {action.Id}, and does not count."),
            EditedCheck.Of<RuleTrigger>(static trigger => trigger.Rules.GroupBy(static rule => rule.Id).Where(static same => same.Count() > 1).Select(static same => new EditedMistake(RuleTrigger.RulesFieldNumber, $"two rules have the id {same.Key}, and only the first counts."))),
        ];

        IEnumerable<EditedMistake> FindMissing(PlannedRule rule)
        {
            foreach (var part in rule.Criteria.Where(part => !criteria.Contains(part.Id)))
                yield return new EditedMistake(PlannedRule.CriteriaFieldNumber, $"there is no criterion {part.Id}.");

            if (!actions.Contains(rule.Action?.Id ?? 0))
                yield return new EditedMistake(PlannedRule.ActionFieldNumber, $"there is no action {rule.Action?.Id}.");
        }
    }

    /// <summary>None as long as the file has never made sense.</summary>
    public string? Read()
    {
        if (_plans.Read(File) is not { } rules)
            return NoRules;

        if (rules != _rules)
            (_rules, _text) = (rules, rules.Content == null ? null : Choose(rules));

        return _text;
    }

    /// <summary>None where there are no rules.</summary>
    public JsonObject? ReadSwitches()
    {
        var switches = _plans.Read(SwitchesFile);
        if (switches != _switches && switches is { Content: not null })
            Check((RuleSwitches)switches.ToMessage());

        _switches = switches;
        return switches?.Content;
    }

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

    private void Check(RuleSwitches switches)
    {
        if (!switches.Enabled)
            world.Options.Report($"{SwitchesFile}: all rules are off, since \"enabled\" is not true{(switches.Rules.Count == 0 ? "" : " beside \"rules\"")}.", null);

        if (switches.Rules.Count == 0 || _plans.Read(File) is not { Content: not null } rules)
            return;

        var known = ((RulePlan)rules.ToMessage()).Triggers.SelectMany(static trigger => trigger.Rules).Select(static rule => $"{rule.Id}").ToHashSet();
        foreach (var id in switches.Rules.Keys.Except(known))
            world.Options.Report($"{SwitchesFile}: there is no rule \"{id}\" in {File}, only {string.Join(", ", known)}.", null);
    }

    private string Choose(EditedJson rules)
    {
        var text = rules.Content!.ToJsonString();
        var plan = (RulePlan)rules.ToMessage();
        var criteria = plan.Criteria.Select(static criterion => criterion.Id).ToHashSet();
        var isWhole = true;
        foreach (var trigger in plan.Triggers)
        {
            foreach (var rule in trigger.Rules.Where(rule => rule.Criteria.Any(criterion => !criteria.Contains(criterion.Id))).ToList())
                isWhole &= !trigger.Rules.Remove(rule);
        }

        return isWhole ? text : JsonFormatter.Default.Format(plan);
    }
}
