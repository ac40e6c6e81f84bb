using Game.Account.Configuration;
using Game.Platform.Texts;

namespace Thicket.Content;

/// <summary>The keys of the game's texts, to which edited files refer.</summary>
internal sealed class KnownTexts
{
    private readonly HashSet<string> _keys = [.. Runtime.Current.Get<AssetDatabase>().Main.LoadAll<TextFile>(TextFile.Extension).SelectMany(static file => file.Lines.Keys)];

    /// <param name="field">The number of the field that contains the key, or a part of it.</param>
    /// <param name="key">Empty for no text.</param>
    public IEnumerable<EditedMistake> Check(int field, string key) => key.Length == 0 || _keys.Contains(key) ? [] : [EditedMistake.Unknown(field, "text", key, _keys)];
}
