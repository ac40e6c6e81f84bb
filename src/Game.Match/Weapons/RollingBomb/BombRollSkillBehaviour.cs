using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The values of a weapon whose bombs roll along the ground until they explode.</summary>
public sealed partial class BombRollSkillBehaviour : BaseSkillBehaviour
{
    [Field] private float _radius = 7;
    [Field] private float _speed = 0.4f;
    [Field] private float _angle = 0.4f;

    /// <summary>Whether the bomb is visible at once, and not only after leaving its thrower.</summary>
    [Field] public bool EarlyRenderer { get; private set; }

    public override SkillCategory Style => SkillCategory.BombRoll;

    public float GetRadiusFromRarity(SkillRarity rarity) => _radius;

    public override void AddInfoNetworkData(SkillRarity rarity, NetworkData data)
    {
        base.AddInfoNetworkData(rarity, data);
        data.Set(_radius, NetworkDataType.Radius);
        data.Set(_speed, NetworkDataType.Speed);
        data.Set(_angle, NetworkDataType.Angle);
    }
}
