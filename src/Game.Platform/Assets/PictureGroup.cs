using Engine.Ui;

namespace Game.Platform.Assets;

/// <summary>Pictures that are published together, such as decorations during an event. They are found by name.</summary>
public sealed partial class PictureGroup : DataAsset, IAssetDataGroup
{
    [Field] public List<Sprite> Sprites { get; private set; } = [];

    public T? GetAsset<T>(object? assetKey = null) where T : class =>
        assetKey is string name ? Sprites.Find(sprite => sprite.Exists() && sprite.Name == name) as T : this as T;
}
