using System.Diagnostics.CodeAnalysis;
using Engine.Ui;

namespace Game.Platform.Assets;

/// <summary>Finds published pictures that replace some of those in the menus. Bindings that show one are updated when it has been loaded.</summary>
public sealed class StaticImagesAssetGroupManager : BaseAssetGroupManager<StaticImagesAssetGroupManager>
{
    private readonly Observable<PictureGroup?> _images = new();

    public override string GetAbTestAssetGroupKey() => "static-images-config";

    public override async Task LoadAbTestAssetGroup()
    {
        if (IsInvalid())
            return;

        var images = await Load<PictureGroup>(GetAbTestAssetGroupKey());
        if (images.Exists())
            _images.Value = images;
    }

    public bool TryGetCachedImage(string name, [NotNullWhen(true)] out Sprite? sprite)
    {
        sprite = _images.Value is var images && images.Exists() ? images.GetAsset<Sprite>(name) : null;
        return sprite.Exists();
    }
}
