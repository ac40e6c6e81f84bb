using Game.Platform.Assets;

namespace Game.Match.Animals;

/// <summary>Skin that was published after this version of the game.</summary>
public sealed partial class RemoteSkinObject : DataAsset, IAssetDataGroup
{
    [Field] public CharacterEnum Character { get; set; }
    [Field] public CharacterObjectSkin SkinObject { get; set; } = new();
}
