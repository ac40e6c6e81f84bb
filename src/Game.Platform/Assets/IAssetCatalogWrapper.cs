namespace Game.Platform.Assets;

/// <summary>Content that can be published after the program, in groups that are downloaded when they are needed.</summary>
public interface IAssetCatalogWrapper
{
    /// <summary>Loads a group, and downloads it first if necessary; none if there is no such group.</summary>
    /// <param name="cancellationToken">Ends only this caller's wait. Others may wait for the same group.</param>
    /// <exception cref="IOException">The group cannot be downloaded now.</exception>
    /// <exception cref="OperationCanceledException">The download was cancelled.</exception>
    Task<IAssetDataGroup?> LoadAssetGroup(string assetGroupKey, CancellationToken cancellationToken = default);

    /// <summary>Whether a group has to be downloaded first.</summary>
    bool ShouldDownloadAsset(string assetGroupKey);
}
