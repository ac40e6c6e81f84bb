/*
 * Numbers placeholders from left to right, so that string.Format can fill them by position.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Game.Platform.Logs;

/// <summary>Replaces named placeholders by numbered ones.</summary>
public static partial class Sanitizer
{
    public static string Sanitize(string text)
    {
        var count = 0;
        // Names are not compared: "{a} meets {a}" becomes "{0} meets {1}", so a repeated name
        // needs a second object.
        return Placeholder.Replace(text, _ => (count++).ToString(CultureInfo.InvariantCulture));
    }

    [GeneratedRegex(@"(?<={)\w+?(?=})")]
    private static partial Regex Placeholder { get; }
}
