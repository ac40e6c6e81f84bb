using Engine;
using Game.App.Assets;

namespace Game.Match.Characters;

/// <summary>A skin that came after the program.</summary>
public sealed partial class RemoteSkinObject : DataAsset, IAssetDataGroup
{
    [Field] public CharacterEnum Character { get; set; }
    [Field] public CharacterObjectSkin SkinObject { get; set; } = new();
}
