using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Drops;

/// <summary>Sends items only to players near them, but unique weapons to all players, because the news announce these to everyone.</summary>
[Reusable]
public sealed partial class DropProximityController : NetworkProximityController
{
    protected override bool SeesFromAfar(SceneObject player) => GetComponent<DroppableController>() is { SkillProfile.Rarity: SkillRarity.Unique };
}
