using System.Numerics;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>A skill with its player's aim at this moment.</summary>
public readonly record struct AimedSkill(SkillProfile Profile, SkillHintProperties Aim)
{
    /// <summary>The direction on the ground as a unit vector; zero without one.</summary>
    public Vector3 Ahead => Aim.Direction.ToVector3().ToDirection();

    /// <summary>The share by which the stick is pushed, from 0 to 1.</summary>
    public float Push => MathF.Min(Aim.Direction.Length(), 1);

    public float Range => Data.Get<float>(NetworkDataType.Range);

    public float Radius => Data.Get<float>(NetworkDataType.Radius);

    /// <summary>The angle in degrees.</summary>
    public short Angle => Data.Get<short>(NetworkDataType.Angle);

    public NetworkData Data => Profile.SkillData;
}
