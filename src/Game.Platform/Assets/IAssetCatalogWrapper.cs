namespace Game.Platform.Assets;

/// <summary>Content that can be published after the program, in groups that are fetched when they are needed.</summary>
public interface IAssetCatalogWrapper
{
    /// <summary>Loads a group, fetching what is missing; none when there is no such group.</summary>
    /// <param name="cancellationToken">Ends the caller's wait; others may wait for the same group.</param>
    /// <exception cref="IOException">It cannot be fetched now.</exception>
    /// <exception cref="OperationCanceledException">Somebody has cancelled it.</exception>
    Task<IAssetDataGroup?> LoadAssetGroup(string assetGroupKey, CancellationToken cancellationToken = default);

    /// <summary>Whether a group has to be fetched first.</summary>
    bool ShouldDownloadAsset(string assetGroupKey);
}
