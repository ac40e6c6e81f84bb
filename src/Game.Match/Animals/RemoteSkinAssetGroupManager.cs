using Game.Match.Configuration;

namespace Game.Match.Animals;

/// <summary>Adds the skins that were published after this version of the game.</summary>
public sealed class RemoteSkinAssetGroupManager : ListedAssetGroupManager<RemoteSkinAssetGroupManager, RemoteSkinsConfig, RemoteSkinObject>
{
    public override string GetAbTestAssetGroupKey() => "remote-skin-config";

    protected override IReadOnlyList<string> KeysOf(RemoteSkinsConfig list) => list.RemoteSkinsKeys;

    protected override void Add(RemoteSkinObject asset, GameConfig gameConfig) =>
        gameConfig.Find<CharactersConfigObject>()!.InjectRemoteSkin(asset.Character, asset);
}
