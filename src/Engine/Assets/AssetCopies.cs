namespace Engine;

public static class AssetCopies
{
    /// <summary>Makes an asset of its own: fields copied deeply, other assets shared, run-time state fresh.</summary>
    /// <remarks>Whoever copies it ends it with <see cref="DataAsset.DestroyNow"/>.</remarks>
    public static T Copy<T>(this T asset) where T : DataAsset
    {
        var copy = asset.CopyAsTemplate();
        copy.OnLoad();
        return copy;
    }

    /// <summary>Makes one whose fields are yet to be changed.</summary>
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
