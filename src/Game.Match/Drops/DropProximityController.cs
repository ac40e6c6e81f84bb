using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Drops;

/// <summary>Players receive what lies near them, and one-of-a-kind weapons wherever these lie: the news tell everybody.</summary>
[Reusable]
public sealed partial class DropProximityController : NetworkProximityController
{
    protected override bool SeesFromAfar(SceneObject player) => GetComponent<DroppableController>() is { SkillProfile.Rarity: SkillRarity.Unique };
}
