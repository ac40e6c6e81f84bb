namespace Game.Platform.Assets;

/// <summary>The content that is published after the program, in groups that are downloaded when they are needed.</summary>
public interface IAssetCatalogWrapper
{
    /// <summary>Loads a group, downloading what is missing; none when there is no such group.</summary>
    /// <param name="isForeground">The player waits for it and sees its progress.</param>
    /// <param name="forceReload">Asks again, even if an earlier answer is known.</param>
    Task<IAssetDataGroup?> LoadAssetGroup(
        string assetGroupKey, CancellationToken cancellationToken = default, bool isForeground = false, bool forceReload = false);

    /// <summary>Whether something of a group is still to be downloaded.</summary>
    Task<bool> ShouldDownloadAsset(string assetId, CancellationToken cancellationToken = default);

    /// <summary>Lets go of a group and forgets what is known of it.</summary>
    void ReleaseAsset(string assetGroupKey);
}
