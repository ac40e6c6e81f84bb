using Game.Platform.Texts;

namespace Game.Screens.Widgets;

/// <summary>Gives texts whose keys come from elsewhere, some of which the game knows by other keys.</summary>
public sealed partial class I18nMappedKeys : DataAsset
{
    [Field] private Dictionary<string, string> _keys = [];

    public string Localize(string key, params object?[] arguments) =>
        L10n.Localize(_keys.GetValueOrDefault(key) is { Length: > 0 } known ? known : key, arguments);
}
