using Game.Account.Configuration;
using Game.Platform.Texts;
using Google.Protobuf.Reflection;
using Protos;

namespace Thicket.Content;

/// <summary>The keys of the game's texts, to which edited files refer.</summary>
internal sealed class KnownTexts
{
    private readonly HashSet<string> _keys = [.. TextFile.FindKeys(Runtime.Current.Get<AssetDatabase>().Main)];

    /// <summary>The ends of the names of fields that contain the whole key of a text.</summary>
    private static readonly string[] Fields = ["nameKey", "titleKey", "messageKey"];

    /// <summary>Creates a check for all fields whose name says that they contain the key of a text.</summary>
    public EditedCheck CheckKeys() => new(null, message =>
        from field in message.Descriptor.Fields.InDeclarationOrder()
        where field is { FieldType: FieldType.String, IsRepeated: false } && Fields.Any(name => field.JsonName.EndsWith(name, StringComparison.OrdinalIgnoreCase)) && field.ContainingType != ConfigGameplayItem.Descriptor
        from mistake in Check(field.FieldNumber, (string)field.Accessor.GetValue(message))
        select mistake);

    /// <param name="field">The number of the field that contains the key, or a part of it.</param>
    /// <param name="key">Empty for no text.</param>
    public IEnumerable<EditedMistake> Check(int field, string key) => key.Length == 0 || _keys.Contains(key) ? [] : [EditedMistake.Unknown(field, "text", key, _keys)];
}
