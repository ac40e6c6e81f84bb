using System.Globalization;

namespace Engine.Animation;

/// <summary>A method that a clip calls by name on the components of the object it plays on.</summary>
public sealed class ClipEvent
{
    /// <param name="time">Normalised: 0 at the clip's start, 1 at its end.</param>
    public ClipEvent(float time, string method, string text = "")
    {
        Time = time;
        Method = method;
        Text = text;
        Number = float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;
        BoxedNumber = Number;
        BoxedWhole = (int)Number;
    }

    public float Time { get; }
    public string Method { get; }

    /// <summary>The argument as it was written.</summary>
    public string Text { get; }

    /// <summary>The argument as a number; 0 when it is not a number.</summary>
    public float Number { get; }

    internal object BoxedNumber { get; }
    internal object BoxedWhole { get; }

    /// <summary>Reads "Method" or "Method(argument)".</summary>
    public static ClipEvent? Parse(float time, string call)
    {
        var open = call.IndexOf('(');
        if (open < 0)
            return call.Length > 0 ? new ClipEvent(time, call) : null;

        return open > 0 && call.EndsWith(')') ? new ClipEvent(time, call[..open], call[(open + 1)..^1]) : null;
    }
}
