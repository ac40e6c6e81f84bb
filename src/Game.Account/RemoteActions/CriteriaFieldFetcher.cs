/*
 * Turns one token of a criterion into a value, choosing the source by the token's first character.
 * Values of the game come from its tables first and then from a path through protobuf messages;
 * internal ones come from the trigger or the ICriteriaContext. A null result means that the
 * operand is unknown, which CriteriaCalculator treats as a malformed criterion, whereas
 * CriteriaField.None is a usable operand without a value. Mistakes are passed to the context
 * through Report or Warn, and nothing is kept between calls.
 */
using System.Globalization;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Game.Account.RemoteActions;

/// <summary>Returns the value of an operand. "!" marks values that every client knows, "~" a
/// value from the game, and "*" a list from the game. Any other operand is a literal.</summary>
public sealed class CriteriaFieldFetcher(ILiveOpsCriteriaFieldFetcher game, ICriteriaContext context)
{
    private const char InternalFlag = '!';
    private const char CustomFlag = '~';
    private const char CustomArrayFlag = '*';

    /// <summary>
    /// The random number is below 1 and the cast drops the fraction, so the results run from 0 to
    /// 98; 0.5 gives 49.
    /// </summary>
    private const int PercentageEnd = 99;

    /// <returns>A <see cref="CriteriaField"/>, a list of them, or null for an unknown operand.</returns>
    public object? Fetch(string? token, TriggerEvent? trigger) => token switch
    {
        [InternalFlag, .. var rest] => FetchInternal(rest, trigger),
        [CustomFlag, .. var name] => game.Fetch(name) ?? FetchMember(name) ?? Miss(token, trigger),
        [CustomArrayFlag, .. var name] => game.FetchArray(name) ?? Miss(token, trigger),
        _ => new CriteriaField(token),
    };

    /// <summary>The event whose occurrences an operand counts; null for other
    /// operands. The client must start counting it when it gets the rules.</summary>
    public static string? FindCountedEvent(string token) => token.Split('.') is ["!counter", _, _, "triggers", { Length: > 0 } name] ? name : null;

    /// <summary>The id of the action whose runs an operand counts; null for other operands.</summary>
    public static int? FindCountedAction(string token) =>
        token.Split('.') is ["!counter", _, _, "actions", var id] && int.TryParse(id, CultureInfo.InvariantCulture, out var action) ? action : null;

    /// <summary>
    /// Reports a game value that neither the tables nor a message path could supply, and returns
    /// null so that it can end the chain of ?? in Fetch.
    /// </summary>
    private object? Miss(string token, TriggerEvent? trigger)
    {
        context.Report("ra:criteria-field-not-found", ("field", token), ("trigger_name", trigger?.EventName ?? "NULL"));
        return null;
    }

    private CriteriaField? FetchInternal(string accessor, TriggerEvent? trigger)
    {
        // Only the first dot separates the source from the rest: "counter.days.7.actions.15" gives
        // "counter" and "days.7.actions.15". Without a dot the operand is unknown.
        var dot = accessor.IndexOf('.', StringComparison.Ordinal);
        if (dot < 0)
            return null;

        var name = accessor[(dot + 1)..];
        switch (accessor[..dot])
        {
            case "event":
                // Without a trigger the operand is unknown and the criterion malformed. With a
                // trigger that lacks the parameter, the value is None and the evaluation goes on.
                return trigger == null ? null : FetchParameter(trigger, name);
            case "random":
                return FetchRandom(name);
            case "counter":
                return FetchCounter(name);
            case "system":
                return FetchSystem(name);
            default:
                context.Warn("unknown liveops criteria accessor");
                return null;
        }
    }

    private CriteriaField FetchParameter(TriggerEvent trigger, string name)
    {
        if (trigger.GetParameter(name) is { } text)
            return new CriteriaField(text);

        context.Report("ra:unknown-trigger-param", ("trigger_name", trigger.EventName), ("param", name));
        return CriteriaField.None;
    }

    private CriteriaField? FetchRandom(string name)
    {
        switch (name)
        {
            case "double":
                return new CriteriaField(context.GetRandom());
            case "percentage":
                return new CriteriaField((int)(context.GetRandom() * PercentageEnd));
            default:
                context.Warn($"unknown liveops criteria random field: {name}");
                return null;
        }
    }

    /// <summary>Reads a counter, such as "days.7.actions.15" or "sessions.1.triggers.EnterShop".</summary>
    private CriteriaField? FetchCounter(string name)
    {
        // Exactly four parts are needed, so a key that contains a dot is not accepted, nor is a
        // size that is not a whole number.
        if (name.Split('.') is not [("days" or "sessions") and var frame, var size, var kind, var key] || !TryRead(size, out var window))
            return null;

        // An action's id is parsed and written again, so "015" counts the same action as "15". An
        // event's name is used as it stands.
        return kind switch
        {
            "actions" when TryRead(key, out var id) => Count(id.ToString(CultureInfo.InvariantCulture), isAction: true),
            "triggers" when key.Length > 0 => Count(key, isAction: false),
            _ => null,
        };

        CriteriaField Count(string of, bool isAction) => new(context.Count(of, isAction, window, frame == "days"));

        static bool TryRead(string text, out long number) => long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);
    }

    private CriteriaField? FetchSystem(string name)
    {
        switch (name)
        {
            case "platform":
                // OfText keeps the name a text, while a platform without a name makes the operand
                // unknown instead of empty.
                if (context.Platform is { } platform)
                    return CriteriaField.OfText(platform);

                context.Warn("liveops unknown platform");
                return null;
            case "bundle":
                return CriteriaField.OfText(context.Bundle);
            case "timestamp":
                return new CriteriaField(context.Now);
            default:
                context.Warn($"unknown liveops criteria system field: {name}");
                return null;
        }
    }

    /// <summary>Follows a path through nested messages, by the fields' JSON names.</summary>
    private CriteriaField? FetchMember(string name)
    {
        // A path needs a message and at least one field in it. The pattern also keeps the root in
        // path, which is why the loop starts at index 1.
        if (name.Split('.') is not [var root, _, ..] path)
        {
            context.Warn($"[RemoteActions] Failed to AutoFetch field: {name}");
            return null;
        }

        object? value = game.AutoFetch(root);
        foreach (var part in path.AsSpan(1))
        {
            // An unknown root or an unset nested message ends the path without a warning; Fetch
            // then reports the miss.
            if (value == null)
                return null;

            // A value that is no message, such as a number in the middle of a path, has no fields,
            // so it ends here too and the cast below cannot fail.
            if (Find(value as IMessage, part) is not { } field)
            {
                context.Warn($"[RemoteActions] Failed to AutoFetch field: {name}; for part: {part}");
                return null;
            }

            value = field.Accessor.GetValue((IMessage)value);
        }

        // The detour through text lets CriteriaField parse the value as it parses literals: each
        // number becomes a double, a float of 0.1 equals the literal 0.1, and an enum becomes its
        // member's name. Lists, bytes and whole messages give null.
        return value switch
        {
            string or bool or int or uint or long or ulong or float or double or Enum => new CriteriaField(Convert.ToString(value, CultureInfo.InvariantCulture)),
            _ => null,
        };
    }

    private static FieldDescriptor? Find(IMessage? message, string name)
    {
        foreach (var field in message?.Descriptor.Fields.InDeclarationOrder() ?? [])
        {
            // AccountFields.FindField matches names in the same way. RulesCheck relies on it for
            // sample values, so the two must agree.
            if (field.JsonName.Equals(name, StringComparison.OrdinalIgnoreCase))
                return field;
        }

        return null;
    }
}
