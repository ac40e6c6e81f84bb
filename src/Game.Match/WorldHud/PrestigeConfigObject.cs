using Engine.Ui;
using Protos;

namespace Game.Match.WorldHud;

/// <summary>The pictures of prestige titles.</summary>
public sealed partial class PrestigeConfigObject : DataAsset
{
    [Field] private Dictionary<PrestigeTitle, Sprite> _matchFrames = [];

    /// <summary>What surrounds the level of a player in a match; none without a title.</summary>
    public Sprite? GetMatchFrame(PrestigeTitle title) => _matchFrames.GetValueOrDefault(title);
}
