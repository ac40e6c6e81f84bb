using Engine.Ui;

namespace Game.Screens.Clans;

/// <summary>The emblems of clan badges, by their codes on the server.</summary>
/// <remarks><inheritdoc cref="BadgeColors"/></remarks>
public sealed partial class BadgeIcons : DataAsset
{
    [Field] private OrderedDictionary<int, Sprite> _possibleIcons = [];

    /// <summary>The names of the emblems in analytics.</summary>
    [Field] private OrderedDictionary<int, string> _possibleIconNames = [];

    public IReadOnlyList<Sprite> PossibleColorIcons => _possibleIcons.Values;

    public int NumberOfIcons => _possibleIcons.Count;

    /// <summary>The emblem of a code; the first one for an unknown code.</summary>
    public Sprite DecodeBadgeIcon(int code) => _possibleIcons.TryGetValue(code, out var icon) ? icon : _possibleIcons.GetAt(0).Value;

    /// <summary>The code of an emblem; 0 for an emblem that badges do not have.</summary>
    public int EncodeBadgeIcon(Sprite icon)
    {
        foreach (var (code, possible) in _possibleIcons)
        {
            if (possible == icon)
                return code;
        }

        return 0;
    }

    public string GetIconNameBySprite(Sprite icon) => _possibleIconNames[EncodeBadgeIcon(icon)];
}
