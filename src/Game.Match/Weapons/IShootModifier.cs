using System.Numerics;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Changes the direction and distance of its player's shots.</summary>
public interface IShootModifier
{
    /// <summary>Whether shots miss their aim at present, so that the hint shows a warning.</summary>
    bool IsAimDrifting => false;

    float DynamicAimValueModifier(SkillProfile profile, float current, float initial, float final);

    float DistanceModifier(SkillProfile profile, float distance, float maxRange);

    Vector3 DirectionModifier(SkillProfile profile, Vector3 direction);
}
