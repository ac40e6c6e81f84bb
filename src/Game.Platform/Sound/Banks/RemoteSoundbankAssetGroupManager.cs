using Game.Platform.Assets;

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
    [Dependency] private static partial AssetDatabase Assets { get; }

    public override string GetAbTestAssetGroupKey() => "remote-soundbanks-config";

    /// <summary>What cannot be downloaded is reported, and the game goes on with the sounds it has.</summary>
    public override async Task LoadAbTestAssetGroup()
    {
        if (IsInvalid())
            return;

        var config = await Load<RemoteSoundbankConfig>(GetAbTestAssetGroupKey());
        var banks = config.Exists() && config.GetPlatformKey() is { } key ? await Load<RemoteSoundbanksAssetCatalog>(key) : null;
        foreach (var bank in banks.Exists() ? banks.Soundbanks : [])
            Guard.Run(() => Keep(bank));
    }

    /// <summary>Whoever publishes banks chooses their names, but not where they are written.</summary>
    private static void Keep(TextAsset bank)
    {
        if (Path.GetFileName(bank.Name) is not { Length: > 0 } name || name != bank.Name || name is "." or "..")
            return;

        var path = Path.Combine(SoundBankListLoader.Folder, name);
        if (File.Exists(path) && bank.Bytes.Span.SequenceEqual(File.ReadAllBytes(path)))
            return;

        AtomicFile.Write(path, file => file.Write(bank.Bytes.Span));

        // The game may have begun with the old one before it started anew.
        if (Assets.Find(SoundBankListLoader.Folder) is { } folder)
            Assets.Reload(folder, name);
    }
}
