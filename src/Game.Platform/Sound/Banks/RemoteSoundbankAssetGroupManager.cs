using Game.Platform.Assets;

namespace Game.Platform.Sound;

/// <summary>The group of published sound banks for each operating system.</summary>
public sealed partial class RemoteSoundbankConfig : DataAsset, IAssetDataGroup
{
    [Field] private Dictionary<string, string> _platformSoundbank = [];

    /// <summary>The group for this machine; none if nothing is published for it.</summary>
    public string? GetPlatformKey() => _platformSoundbank.FirstOrDefault(static group => OperatingSystem.IsOSPlatform(group.Key)).Value;
}

/// <summary>Published sound banks as files.</summary>
public sealed partial class RemoteSoundbanksAssetCatalog : DataAsset, IAssetDataGroup
{
    [Field] public List<TextAsset> Soundbanks { get; private set; } = [];
}

/// <summary>Saves published sound banks in the folder where <see cref="SoundBankListLoader"/> looks first.</summary>
public sealed partial class RemoteSoundbankAssetGroupManager : BaseAssetGroupManager<RemoteSoundbankAssetGroupManager>
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    public override string GetAbTestAssetGroupKey() => "remote-soundbanks-config";

    /// <summary>Downloads the banks. A failure is reported, and the game continues with the existing sounds.</summary>
    public override async Task LoadAbTestAssetGroup()
    {
        if (IsInvalid())
            return;

        var config = await Load<RemoteSoundbankConfig>(GetAbTestAssetGroupKey());
        var banks = config.Exists() && config.GetPlatformKey() is { } key ? await Load<RemoteSoundbanksAssetCatalog>(key) : null;
        foreach (var bank in banks.Exists() ? banks.Soundbanks : [])
            Guard.Run(() => Keep(bank));
    }

    /// <summary>Saves a bank. Its name must not contain a path, so that a published bank cannot be written to another folder.</summary>
    private static void Keep(TextAsset bank)
    {
        if (Path.GetFileName(bank.Name) is not { Length: > 0 } name || name != bank.Name || name is "." or "..")
            return;

        var path = Path.Combine(SoundBankListLoader.Folder, name);
        if (File.Exists(path) && bank.Bytes.Span.SequenceEqual(File.ReadAllBytes(path)))
            return;

        AtomicFile.Write(path, file => file.Write(bank.Bytes.Span));

        // After a restart of the game, the old bank may already be loaded.
        if (Assets.Find(SoundBankListLoader.Folder) is { } folder)
            Assets.Reload(folder, name);
    }
}
