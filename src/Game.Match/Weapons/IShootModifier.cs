using System.Numerics;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Bends the shots of its player.</summary>
public interface IShootModifier
{
    /// <summary>Nobody can rely on his aim now, of which its hint warns.</summary>
    bool IsAimDrifting => false;

    float DynamicAimValueModifier(SkillProfile profile, float current, float initial, float final);

    float DistanceModifier(SkillProfile profile, float distance, float maxRange);

    Vector3 DirectionModifier(SkillProfile profile, Vector3 direction);
}
