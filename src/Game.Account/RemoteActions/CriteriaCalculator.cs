/*
 * Evaluates a criterion with two stacks, one for values and one for operators that still wait for
 * operands. Calculate reads the tokens once from left to right, and Resolve replaces operands by
 * their result: Measure turns a list into a field, Compare turns two operands into a bool. Since a
 * bool is not a CriteriaField, it cannot be an operand again, so a valid criterion has exactly one
 * comparison. Wrong structure and unknown operands throw, whereas values of different types are
 * only reported.
 */
namespace Game.Account.RemoteActions;

/// <summary>Evaluates criteria: lists of operands and operators, such as "~player.league", "$GEQ", "3".</summary>
/// <remarks>A list operator, such as $LENGTH, applies to the operand after it. A comparison applies to everything on its two sides.</remarks>
public sealed class CriteriaCalculator(CriteriaFieldFetcher operands, ICriteriaContext context)
{
    /// <summary>The analytics event for operands that cannot be compared.</summary>
    internal const string TypeMismatch = "ra:operation-type-mismatch";

    /// <summary>The first character of an operator. Alone, it is a normal text.</summary>
    private const char OperatorFlag = '$';

    /// <summary>
    /// The order matters: IsUnary takes everything up to Min as a list operator, so a new list
    /// operator belongs before Min and a new comparison after it.
    /// </summary>
    private enum Operator
    {
        Length,
        Max,
        Min,
        GreaterThan,
        LessThan,
        GreaterThanOrEqual,
        LessThanOrEqual,
        Equal,
        NotEqual,
        Contains,
        DoesNotContains,
    }

    /// <param name="trigger">The event to which the rule reacts; null if there is none.</param>
    /// <exception cref="MalformedCriteriaException">The criterion is invalid.</exception>
    public bool Calculate(TriggerEvent? trigger, IReadOnlyList<string> operation)
    {
        // Holds fields, lists of fields, and the results of comparisons.
        var values = new Stack<object?>();
        // For "$LENGTH", "*player_inventory.characters", "$GEQ", "3" and five characters, $GEQ
        // first resolves the waiting $LENGTH to 5, then waits itself until the end, where 5 and 3
        // give true.
        var operators = new Stack<Operator>();
        foreach (var token in operation)
        {
            if (token is not [OperatorFlag, _, ..])
            {
                // An unknown operand is pushed as null and makes the criterion malformed once an
                // operator takes it or it is left as the result.
                values.Push(operands.Fetch(token, trigger));
                continue;
            }

            var next = GetOperator(token);
            // A comparison needs the finished left side, so waiting list operators run first. A
            // list operator resolves nothing here, because its own operand is still to come.
            while (operators.TryPeek(out var last) && !IsUnary(next) && IsUnary(last))
                Resolve(operators.Pop(), values);

            operators.Push(next);
        }

        while (operators.TryPop(out var last))
            Resolve(last, values);

        if (values.Count != 1)
            throw new MalformedCriteriaException("should have just one result operand");

        // A field that holds a truth value is not a bool, so "~mot_live" alone is malformed; it
        // needs "$EQ", "true".
        return values.Pop() is bool result ? result : throw new MalformedCriteriaException("should have bool result");
    }

    private static bool IsUnary(Operator kind) => kind <= Operator.Min;

    private static Operator GetOperator(string token) => token.AsSpan(1) switch
    {
        "LENGTH" => Operator.Length,
        "MAX" => Operator.Max,
        "MIN" => Operator.Min,
        "GT" => Operator.GreaterThan,
        "LT" => Operator.LessThan,
        "GEQ" => Operator.GreaterThanOrEqual,
        "LEQ" => Operator.LessThanOrEqual,
        "EQ" => Operator.Equal,
        "NEQ" => Operator.NotEqual,
        "CONTAINS" => Operator.Contains,
        "NCONTAINS" => Operator.DoesNotContains,
        _ => throw new MalformedCriteriaException($"unknown operator: {token}"),
    };

    private void Resolve(Operator kind, Stack<object?> values)
    {
        if (IsUnary(kind))
        {
            if (values.Count < 1)
                throw new MalformedCriteriaException("unary operator requires at least one operand");

            values.Push(Measure(kind, values.Pop()));
        }
        else
        {
            if (values.Count < 2)
                throw new MalformedCriteriaException("binary operator requires at least two operands");

            // The right operand was pushed last, so it comes off first. The other order would turn
            // 5 > 3 into 3 > 5.
            var right = values.Pop();
            values.Push(Compare(kind, values.Pop(), right));
        }
    }

    private CriteriaField Measure(Operator kind, object? operand)
    {
        if (operand is not IReadOnlyList<CriteriaField> list)
            throw new MalformedCriteriaException($"{kind}operator requires an list operand");

        if (kind == Operator.Length)
            return new CriteriaField(list.Count);

        // Nothing on the left side satisfies no comparison but $NEQ: the maximum of an empty list
        // is neither above nor below 3.
        if (list.Count == 0)
            return CriteriaField.None;

        // The first element is the start value and wins ties. An element that cannot be compared
        // with the current pick is passed over and reported.
        var pick = list[0];
        foreach (var field in list)
        {
            if (kind == Operator.Max ? IsGreater(field, pick) : IsLess(field, pick))
                pick = field;
        }

        return pick;
    }

    private bool Compare(Operator kind, object? left, object? right)
    {
        if (kind is Operator.Contains or Operator.DoesNotContains)
        {
            var list = left as IReadOnlyList<CriteriaField> ?? throw new MalformedCriteriaException("left operand should be a list");
            // The second comparison negates the result for $NCONTAINS, which therefore holds for
            // an empty list.
            return Contains(list, ToField(right, "right")) == (kind == Operator.Contains);
        }

        var (first, second) = (ToField(left, "left"), ToField(right, "right"));
        // Order gives null for values that cannot be compared, and null is neither above, below
        // nor equal to 0. All comparisons are then false, except $NEQ, which takes the last arm.
        return kind switch
        {
            Operator.GreaterThan => IsGreater(first, second),
            Operator.LessThan => IsLess(first, second),
            Operator.GreaterThanOrEqual => IsEqual(first, second) || IsGreater(first, second),
            Operator.LessThanOrEqual => IsEqual(first, second) || IsLess(first, second),
            Operator.Equal => IsEqual(first, second),
            _ => !IsEqual(first, second),
        };
    }

    /// <remarks>A type mismatch is reported once, not for each element of the list.</remarks>
    private bool Contains(IReadOnlyList<CriteriaField> list, CriteriaField wanted)
    {
        foreach (var field in list)
        {
            // CompareTo is called directly because IsEqual would send a report for every element
            // of another type.
            if (field.CompareTo(wanted) == 0)
                return true;
        }

        // Only the report counts here, not the result. The first element stands for the type of
        // the whole list.
        if (list.Count > 0)
            IsEqual(list[0], wanted);

        return false;
    }

    private static CriteriaField ToField(object? operand, string side) => operand as CriteriaField ?? throw new MalformedCriteriaException($"{side} operand should be a field");

    private bool IsGreater(CriteriaField left, CriteriaField right) => Order(left, right, ">") > 0;
    private bool IsLess(CriteriaField left, CriteriaField right) => Order(left, right, "<") < 0;
    private bool IsEqual(CriteriaField left, CriteriaField right) => Order(left, right, "==") == 0;

    private int? Order(CriteriaField left, CriteriaField right, string sign)
    {
        var order = left.CompareTo(right);
        // A missing left value is a normal case and not reported. A missing right value never gets
        // here, as CompareTo ranks any value above it.
        if (order == null && left.Value != null)
        {
            context.Report(
                TypeMismatch, ("operator", sign),
                ("left_field_type", NameOf(left)), ("left_field_value", TextOf(left)), ("right_field_type", NameOf(right)), ("right_field_value", TextOf(right)));
        }

        return order;
    }

    /// <summary>
    /// RulesCheck recognises the type names Double and Boolean in the report and words its message
    /// by them.
    /// </summary>
    private static string NameOf(CriteriaField field) => field.Value?.GetType().Name ?? "NULL";
    private static string TextOf(CriteriaField field) => field.Value == null ? "NULL" : field.ToString();
}
