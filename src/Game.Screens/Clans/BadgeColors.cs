namespace Game.Screens.Clans;

/// <summary>The colours of clan badges, by their codes on the server.</summary>
/// <remarks>The codes have no gaps, because clans without a badge get random codes from 0 on.</remarks>
public sealed partial class BadgeColors : DataAsset
{
    private const float LargestDifference = 9.9999994e-11f;

    [Field] private OrderedDictionary<int, Color> _possibleColors = [];

    /// <summary>The names of the colours in analytics.</summary>
    [Field] private OrderedDictionary<int, string> _possibleColorNames = [];

    public IReadOnlyList<Color> PossibleColorsList => _possibleColors.Values;

    public int NumberOfColors => _possibleColors.Count;

    /// <summary>The colour of a code; the first one for an unknown code.</summary>
    public Color DecodeBadgeColor(int code) =>
        _possibleColors.Count == 0 ? Color.Black
        : _possibleColors.TryGetValue(code, out var color) ? color
        : _possibleColors.GetAt(0).Value;

    /// <summary>The code of a colour; 0 for a colour that badges do not have.</summary>
    public int EncondeBadgeColor(Color color)
    {
        foreach (var (code, possible) in _possibleColors)
        {
            if (DifferenceOf(possible, color) < LargestDifference)
                return code;
        }

        return 0;
    }

    public string GetColorNameByColor(Color color) => _possibleColorNames[EncondeBadgeColor(color)];

    private static float DifferenceOf(Color one, Color two)
    {
        var (red, green, blue, alpha) = (one.R - two.R, one.G - two.G, one.B - two.B, one.A - two.A);
        return red * red + green * green + blue * blue + alpha * alpha;
    }
}
