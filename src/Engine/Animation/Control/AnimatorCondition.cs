/*
 * Reads a condition on an animator parameter from text and tests it against a value. Parse stores
 * the parameter's index in the given array, so a condition is only valid for parameters in that
 * same order. Holds does no lookup; its caller passes the parameter's current value.
 */
using System.Globalization;

namespace Engine.Animation;

public enum Comparison
{
    Equal,
    NotEqual,
    Less,
    Greater,
}

/// <summary>A condition of a transition: a comparison with one parameter.</summary>
public readonly record struct AnimatorCondition(int Parameter, Comparison Comparison, float Value)
{
    /// <summary>
    /// "!=" must come before "=", or "Weapon!=2" would split at its "=" and look for a parameter
    /// named "Weapon!".
    /// </summary>
    private static readonly (string Sign, Comparison Comparison)[] Signs =
        [("!=", Comparison.NotEqual), ("=", Comparison.Equal), ("<", Comparison.Less), (">", Comparison.Greater)];

    /// <summary>Reads "Weapon=2", "Vertical&gt;0.1", "Moving" or "!Moving"; null when the parameter or the number is unknown.</summary>
    public static AnimatorCondition? Parse(string text, AnimatorParameter[] parameters)
    {
        foreach (var (sign, comparison) in Signs)
        {
            var place = text.IndexOf(sign, StringComparison.Ordinal);
            // Skips a sign that is absent (-1) or has no name before it (0).
            if (place <= 0)
                continue;

            var index = Find(text[..place]);
            return index >= 0 && float.TryParse(text[(place + sign.Length)..], NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
                ? new AnimatorCondition(index, comparison, value)
                : null;
        }

        // Without a sign, "Moving" holds for any value but 0, and "!Moving" only for 0.
        var named = Find(text.TrimStart('!'));
        return named < 0 ? null : new AnimatorCondition(named, text[0] == '!' ? Comparison.Equal : Comparison.NotEqual, 0);

        int Find(string name) => Array.FindIndex(parameters, parameter => parameter.Name == name);
    }

    internal bool Holds(float value) => Comparison switch
    {
        Comparison.Equal => value == Value,
        Comparison.NotEqual => value != Value,
        Comparison.Less => value < Value,
        _ => value > Value,
    };
}
