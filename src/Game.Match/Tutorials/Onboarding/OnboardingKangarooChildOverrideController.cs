using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Tutorials;

/// <summary>Reduces the damage of the kangaroo's child, so that it does not defeat all opponents of a new player.</summary>
public sealed class OnboardingKangarooChildOverrideController : Behaviour, ISkillAdded
{
    /// <summary>The share by which the damage is reduced.</summary>
    public float DamageReducePercent { get; set; }

    public void OnSkillAdded(BaseSkillBehaviour? behaviour, SkillProfile skillProfile)
    {
        if (!behaviour.Exists())
            return;

        var data = skillProfile.SkillData;
        if (data.Has<byte>(NetworkDataType.Knockback))
            data.Set<byte>(0, NetworkDataType.Knockback);

        if (data.TryGet<short>(NetworkDataType.Damage, out var damage))
            data.Set((short)(damage - DamageReducePercent * damage), NetworkDataType.Damage);
    }
}
