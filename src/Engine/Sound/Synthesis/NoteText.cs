using System.Globalization;

namespace Engine;

/// <summary>Reads notes such as "C4" or "F#3".</summary>
internal static class NoteText
{
    private const string Names = "C D EF G A B";

    /// <summary>Reads a note as its MIDI number: "A4" is 69.</summary>
    public static bool TryRead(ReadOnlySpan<char> text, out int note)
    {
        note = 0;
        if (text.Length < 2 || text[0] == ' ' || Names.IndexOf(text[0]) is var place && place < 0)
            return false;

        var rest = text[1..];
        if (rest[0] is '#' or 'b')
        {
            place += rest[0] == '#' ? 1 : -1;
            rest = rest[1..];
        }

        if (!int.TryParse(rest, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var octave))
            return false;

        note = (octave + 1) * 12 + place;
        return true;
    }

    public static float Frequency(int note) => 440 * MathF.Pow(2, (note - 69) / 12f);
}
