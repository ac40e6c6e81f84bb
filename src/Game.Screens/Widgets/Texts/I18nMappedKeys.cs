using Game.Platform.Texts;

namespace Game.Screens.Widgets;

/// <summary>Translates text keys of servers into the game's own keys where they differ.</summary>
public sealed partial class I18nMappedKeys : DataAsset
{
    [Field] private Dictionary<string, string> _keys = [];

    public string Localize(string key, params object?[] arguments) =>
        L10n.Localize(_keys.GetValueOrDefault(key) is { Length: > 0 } known ? known : key, arguments);
}
