namespace Engine;

public static class AssetCopies
{
    /// <summary>Copies an asset: its fields are copied deeply, other assets are shared, and its run-time state starts fresh.</summary>
    /// <remarks>The caller ends the copy with <see cref="DataAsset.DestroyNow"/>.</remarks>
    public static T Copy<T>(this T asset) where T : DataAsset
    {
        var copy = asset.CopyAsTemplate();
        copy.OnLoad();
        return copy;
    }

    /// <summary>Copies an asset whose fields will still be changed; <see cref="DataAsset.OnLoad"/> does not run yet.</summary>
    internal static T CopyAsTemplate<T>(this T asset) where T : DataAsset
    {
        using var context = CopyContext.Begin();
        var copy = (T)asset.CreateSame();
        context.Pair(asset, copy);
        copy.Name = asset.Name;
        copy.CopyFields(asset, context);
        return copy;
    }
}
