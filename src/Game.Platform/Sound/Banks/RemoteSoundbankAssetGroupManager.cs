using Game.Platform.Assets;
using Game.Platform.Reporting;

namespace Game.Platform.Sound;

/// <summary>Names the group of published sound banks for each system that the game runs on.</summary>
public sealed partial class RemoteSoundbankConfig : DataAsset, IAssetDataGroup
{
    [Field] private Dictionary<string, string> _platformSoundbank = [];

    /// <summary>The group for this machine; none when nothing is published for it.</summary>
    public string? GetPlatformKey() => _platformSoundbank.FirstOrDefault(static group => OperatingSystem.IsOSPlatform(group.Key)).Value;
}

/// <summary>Published sound banks as files.</summary>
public sealed partial class RemoteSoundbanksAssetCatalog : DataAsset, IAssetDataGroup
{
    [Field] public List<TextAsset> Soundbanks { get; private set; } = [];
}

/// <summary>Puts sound banks that were published after the program where <see cref="SoundBankListLoader"/> looks first.</summary>
public sealed partial class RemoteSoundbankAssetGroupManager : BaseAssetGroupManager<RemoteSoundbankAssetGroupManager>
{
    [Dependency] private partial IAssetCatalogWrapper? AssetCatalogWrapper { get; }

    private RemoteSoundbankConfig? _config;

    public override string GetAbTestAssetGroupKey() => "remote-soundbanks-config";

    /// <summary>What cannot be downloaded is reported, and the game goes on with the sounds it has.</summary>
    public override async Task LoadAbTestAssetGroup()
    {
        if (IsInvalid() || AssetCatalogWrapper is not { } catalog)
            return;

        try
        {
            var (isCanceled, group) = await catalog.LoadAssetGroup(GetAbTestAssetGroupKey(), forceReload: true).OrCanceled();
            if (!isCanceled)
                _config = group as RemoteSoundbankConfig;

            if (_config.Exists() && _config.GetPlatformKey() is { } key)
                await LoadRemoteSoundbanks(catalog, key);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
        }
    }

    private static async Task LoadRemoteSoundbanks(IAssetCatalogWrapper catalog, string key)
    {
        var (_, shouldDownload) = await catalog.ShouldDownloadAsset(key).OrCanceled();
        if (shouldDownload)
            catalog.ReleaseAsset(key);

        var group = await catalog.LoadAssetGroup(key, isForeground: true, forceReload: true);
        var banks = group.Exists() ? group.GetAsset<RemoteSoundbanksAssetCatalog>(null) : null;
        if (!banks.Exists())
            return;

        Directory.CreateDirectory(SoundBankListLoader.Folder);
        foreach (var bank in banks.Soundbanks)
        {
            // Whoever publishes banks chooses their names, but not where they are written.
            if (Path.GetFileName(bank.Name) is { Length: > 0 } name && name == bank.Name && name is not ("." or ".."))
                await File.WriteAllBytesAsync(Path.Combine(SoundBankListLoader.Folder, name), bank.Bytes);
        }
    }
}
