using Game.Match.Animals;
using Game.Match.Simulation;

namespace Game.Match.Skills;

public sealed partial class SkillProfile
{
    /// <summary>Ticks in a millisecond. Both sides of a match must round alike, so all of it is single precision.</summary>
    private const float TicksPerMillisecond = 0.02f;

    /// <summary>The tick from which the skill can be used again; 0 for a skill without cooldown.</summary>
    public int RemainingTimeFromLastUse => SkillData.Has<short>(NetworkDataType.Cooldown) ? SkillData.Get<int>(NetworkDataType.NextAvailableTick) : 0;

    /// <summary>Starts the cooldown of a use and takes one of the given charges.</summary>
    /// <param name="syncTickOnly">Leaves the charges alone.</param>
    public void Use(int currentTick, short charges, float reductionPercent, bool syncTickOnly)
    {
        if (SkillData.TryGet(NetworkDataType.Cooldown, out short cooldown))
        {
            var next = cooldown * TicksPerMillisecond + currentTick;
            if ((IsChanneling || IsCancellable) && SkillData.TryGet(NetworkDataType.Duration, out short duration))
                next += duration * TicksPerMillisecond;

            if (!syncTickOnly && !TakeCharge(charges))
            {
                MarkUse(currentTick);
                return;
            }

            SetTick((int)Math.Round((double)next));
            ApplyCooldownReduction(reductionPercent);
        }
        else
        {
            SetTick(currentTick);
        }

        MarkUse(currentTick);
    }

    /// <summary>Takes away a share of the cooldown that is left, 0 none of it, 1 all.</summary>
    public void ApplyCooldownReduction(float reductionPercent)
    {
        if (SkillData.Has<short>(NetworkDataType.Cooldown) && SkillData.TryGet(NetworkDataType.NextAvailableTick, out int next))
            SetTick((int)(next - Math.Max(next - GameCore.Tick, 0) * reductionPercent));
    }

    public void SetStart(int currentTick)
    {
        if (SkillData.Has<short>(NetworkDataType.Duration))
            SkillData.Set(currentTick, NetworkDataType.StartTick);
    }

    public void SetTick(int tick) => SkillData.Set(tick, NetworkDataType.NextAvailableTick);

    /// <summary>Makes what is left of the cooldown its full length.</summary>
    public void SetCooldownBasedOnNextAvailableTick()
    {
        var ticksLeft = Math.Max(SkillData.Get<int>(NetworkDataType.NextAvailableTick) - GameCore.Tick, 0);
        SkillData.Set((short)Math.Min(ticksLeft / TicksPerMillisecond, short.MaxValue), NetworkDataType.Cooldown);
    }

    /// <summary>Undoes the last use.</summary>
    /// <remarks>
    /// The charges that using takes are counted in 16 bits and follow from the ticks. Raising that count here as well
    /// would give back two charges.
    /// </remarks>
    public void ResetLastUse()
    {
        SetTick(SkillData.Get<int>(NetworkDataType.LastUseTick));
        var most = SkillData.Get<byte>(NetworkDataType.MaxCharges);
        if (most > 1)
            SkillData.Set((byte)Math.Min(SkillData.Get<byte>(NetworkDataType.CurrentCharges) + 1, most), NetworkDataType.CurrentCharges);
    }

    /// <summary>Makes the skill ready, with all its charges.</summary>
    public void ResetUse()
    {
        if (SkillData.Get<int>(NetworkDataType.NextAvailableTick) != 0)
            SetTick(0);

        SkillData.Set(SkillData.Get<byte>(NetworkDataType.MaxCharges), NetworkDataType.CurrentCharges);
    }

    /// <summary>False when charges were missing before this use: their cooldown already runs.</summary>
    private bool TakeCharge(short charges)
    {
        var before = Math.Max(charges, (short)1);
        SkillData.Set((short)(before - 1), NetworkDataType.CurrentCharges);
        return before == SkillData.Get<byte>(NetworkDataType.MaxCharges);
    }

    private void MarkUse(int currentTick)
    {
        if (SkillData.Get<bool>(NetworkDataType.WasInsideBarrel))
            SkillData.Set(false, NetworkDataType.WasInsideBarrel);

        SkillData.Set(currentTick, NetworkDataType.LastUseTick);
    }
}
