namespace Engine;

public static class AssetCopies
{
    /// <summary>Makes an asset of its own: fields copied deeply, other assets shared, run-time state fresh.</summary>
    /// <remarks>Whoever copies it ends it with <see cref="DataAsset.DestroyNow"/>.</remarks>
    public static T Copy<T>(this T asset) where T : DataAsset
    {
        using var context = CopyContext.Begin();
        var copy = (T)asset.CreateSame();
        context.Pair(asset, copy);
        copy.Name = asset.Name;
        copy.CopyFields(asset, context);
        copy.OnLoad();
        return copy;
    }
}
