using Engine.Ui;
using Game.Platform.Assets;

namespace Game.Screens.Widgets;

/// <summary>A picture that the makers can publish under a name, large enough to cover all of its room. Until then, whatever lies behind it shows.</summary>
public sealed partial class PublishedImage : UiBehaviour
{
    [Field] public string Picture { get; set; } = "";

    [Bind] public Sprite? Sprite => StaticImagesAssetGroupManager.Instance.TryGetCachedImage(Picture, out var published) ? published : null;
    [Bind] public float Shape => Sprite is var sprite && sprite.Exists() ? sprite.Size.X / sprite.Size.Y : 1;
}
