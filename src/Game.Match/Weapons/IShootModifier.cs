using System.Numerics;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Bends the shots of its player.</summary>
public interface IShootModifier
{
    float DynamicAimValueModifier(SkillProfile profile, float current, float initial, float final);

    float DistanceModifier(SkillProfile profile, float distance, float maxRange);

    Vector3 DirectionModifier(SkillProfile profile, Vector3 direction);
}
