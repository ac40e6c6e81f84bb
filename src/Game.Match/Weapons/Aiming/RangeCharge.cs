using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Stores the range that a skill has reached while it was aimed. It applies to the next strike only.</summary>
public sealed class RangeCharge : GameBehaviour, IGameFixedUpdateObserver
{
    /// <summary>Ticks to keep the range after the aim. By then, a strike that was sent during the aim has happened.</summary>
    private const int TicksKept = GameCoreConstants.MaxTicksEarly + GameCoreConstants.MaxTicksClaimed;

    private SkillProfile? _skill;
    private float _uncharged;
    private int _lastTick;

    public void Reach(SkillProfile skill, float range)
    {
        if (skill != _skill)
        {
            Release();
            (_skill, _uncharged) = (skill, skill.SkillData.Get<float>(NetworkDataType.Range));
        }

        skill.SkillData.Set(range, NetworkDataType.Range);
        _lastTick = Tick + TicksKept;
    }

    public void FixedUpdateLoop()
    {
        if (GetComponent<AimDynamicController>() is { MarkedForDestruction: false })
        {
            _lastTick = Tick + TicksKept;
        }
        else if (Tick > _lastTick)
        {
            Release();
            this.Destroy();
        }
    }

    private void Release() => _skill?.SkillData.Set(_uncharged, NetworkDataType.Range);
}
