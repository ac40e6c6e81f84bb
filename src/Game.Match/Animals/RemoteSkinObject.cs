using Game.Platform.Assets;

namespace Game.Match.Animals;

/// <summary>A skin that came after the program.</summary>
public sealed partial class RemoteSkinObject : DataAsset, IAssetDataGroup
{
    [Field] public CharacterEnum Character { get; set; }
    [Field] public CharacterObjectSkin SkinObject { get; set; } = new();
}
