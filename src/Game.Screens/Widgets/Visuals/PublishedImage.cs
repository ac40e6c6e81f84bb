using Engine.Ui;
using Game.Platform.Assets;

namespace Game.Screens.Widgets;

/// <summary>A picture that is published under a name, scaled to cover its area. Without one, the background shows.</summary>
public sealed partial class PublishedImage : UiBehaviour
{
    [Field] public string Picture { get; set; } = "";

    [Bind] public Sprite? Sprite => StaticImagesAssetGroupManager.Instance.TryGetCachedImage(Picture, out var published) ? published : null;
    [Bind] public float Shape => Sprite is var sprite && sprite.Exists() ? sprite.Size.X / sprite.Size.Y : 1;
}
