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
        return
        [
            EditedCheck.Of<RuleTrigger>(trigger => names.CheckEvent(RuleTrigger.EventNameFieldNumber, trigger.EventName)),
            EditedCheck.Of<RuleCriterion>(criterion => criterion.Operation.SelectMany(token => OperandCheck.Find(token.StringValue, names))),
            EditedCheck.Of<RuleAction>(CheckAction),
        ];

        IEnumerable<EditedMistake> CheckAction(RuleAction action) => action.Type switch
        {
            PopupAction => FindPopup(action.Payload) is { } popup ? names.CheckPopup(RuleAction.PayloadFieldNumber, popup) : [new EditedMistake(RuleAction.PayloadFieldNumber, $"a {PopupAction} needs a payload with its \"popupId\".")],
            _ when names.Offers.Contains(action.Type) => [],
            _ => [EditedMistake.Unknown(RuleAction.TypeFieldNumber, "type", action.Type, names.Offers.Append(PopupAction))],
        };
    }

    /// <summary>Finds rules whose criteria or action nobody has written, and criteria that make no sense.</summary>
    public static IReadOnlyList<EditedCheck> CheckParts(RulePlan plan)
    {
        var (criteria, actions) = (plan.Criteria.Select(static criterion => criterion.Id).ToHashSet(), plan.Actions.Select(static action => action.Id).ToHashSet());
        return
        [
            EditedCheck.Of<PlannedRule>(FindMissing),
            EditedCheck.Of<RuleCriterion>(static criterion => RulesCheck.FindMistake(criterion.Operation) is { } mistake ? [new EditedMistake(RuleCriterion.OperationFieldNumber, $"criterion {criterion.Id} is always true: {mistake}.")] : []),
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
        if (switches != _switches && switches is { Content: { } content } && !((RuleSwitches)switches.ToMessage()).Enabled)
            world.Options.Report($"{SwitchesFile}: all rules are off, since \"enabled\" is not true{(content["rules"] == null ? "" : " beside \"rules\"")}.", null);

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

    private string Choose(EditedJson rules)
    {
        var text = rules.Content!.ToJsonString();
        foreach (var mistake in RulesCheck.FindMistakes(ApiConfig.Parse(text)))
            world.Options.Report($"{File}: {mistake}", null);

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
