/*
 * Holds a set of 32 layers in one int, where bit n stands for layer n. Of and TryParse turn names
 * into bits through the runtime's LayerNames, and Parse turns a failed TryParse into an exception.
 * LayerNames reads its own collision lists with TryParse, once it has all the names.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Engine;

/// <summary>A set of layers. Written as names with spaces, "All", "None", or "-Water" for all except one.</summary>
public readonly partial record struct LayerMask(int Bits) : IParsable<LayerMask>
{
    [Dependency] private static partial LayerNames LayerNames { get; }

    public static LayerMask All => new(-1);
    public static LayerMask None => default;

    public static LayerMask Of(params ReadOnlySpan<string> names)
    {
        var bits = 0;
        foreach (var name in names)
            bits |= 1 << LayerNames.Find(name);

        return new LayerMask(bits);
    }

    /// <summary>
    /// Only the low five bits of the index count, so 33 asks for layer 1.
    /// </summary>
    public bool Contains(int layer) => (Bits >> (layer & 31) & 1) != 0;

    public static implicit operator LayerMask(int bits) => new(bits);
    public static implicit operator int(LayerMask mask) => mask.Bits;

    public static LayerMask Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, provider, out var mask) ? mask : throw new FormatException($"\"{text}\" names a layer that is not in Layers.txt.");

    public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, out LayerMask mask)
    {
        // The result stays None on failure, and text without any words fails too.
        mask = None;
        var words = (text ?? "").Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
            return false;

        // A leading minus starts from all layers: with Water as layer 4, "-Water" gives ~16, but
        // "Water" gives 16.
        var bits = words[0][0] == '-' ? -1 : 0;
        foreach (var word in words)
        {
            if (word is "All" or "None")
            {
                bits = word == "All" ? -1 : 0;
                continue;
            }

            var name = word.TrimStart('-');
            // A name wins over a number. NumberStyles.None refuses signs, so a number must be 0 to
            // 31.
            if (!LayerNames.TryFind(name, out var layer) && !(int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out layer) && layer < 32))
                return false;

            bits = word[0] == '-' ? bits & ~(1 << layer) : bits | 1 << layer;
        }

        mask = new LayerMask(bits);
        return true;
    }
}
