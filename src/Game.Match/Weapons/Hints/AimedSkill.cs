using System.Numerics;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>A skill as its player aims it at this moment.</summary>
public readonly record struct AimedSkill(SkillProfile Profile, SkillHintProperties Aim)
{
    /// <summary>The direction on the ground, of length 1 or none.</summary>
    public Vector3 Ahead => Aim.Direction.ToVector3().ToDirection();

    /// <summary>How far the stick is pushed, from 0 to 1.</summary>
    public float Push => MathF.Min(Aim.Direction.Length(), 1);

    public float Range => Data.Get<float>(NetworkDataType.Range);

    public float Radius => Data.Get<float>(NetworkDataType.Radius);

    /// <summary>Degrees.</summary>
    public short Angle => Data.Get<short>(NetworkDataType.Angle);

    public NetworkData Data => Profile.SkillData;
}
