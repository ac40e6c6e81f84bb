using Game.Match.Animals;
using Game.Match.Simulation;

namespace Game.Match.Skills;

public sealed partial class SkillProfile
{
    /// <summary>Ticks in a millisecond. Client and server must round alike, so all calculations use single precision.</summary>
    private const float TicksPerMillisecond = 0.02f;

    /// <summary>The tick from which the skill can be used again; 0 for a skill without cooldown.</summary>
    public int RemainingTimeFromLastUse => SkillData.Has<short>(NetworkDataType.Cooldown) ? SkillData.Get<int>(NetworkDataType.NextAvailableTick) : 0;

    /// <summary>Starts the cooldown after a use, and takes one of the given charges.</summary>
    /// <param name="syncTickOnly">Whether to leave the charges unchanged.</param>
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

    /// <summary>Shortens the remaining cooldown by a share, from 0 to 1.</summary>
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

    /// <summary>Sets the full length of the cooldown to the remaining time.</summary>
    public void SetCooldownBasedOnNextAvailableTick()
    {
        var ticksLeft = Math.Max(SkillData.Get<int>(NetworkDataType.NextAvailableTick) - GameCore.Tick, 0);
        SkillData.Set((short)Math.Min(ticksLeft / TicksPerMillisecond, short.MaxValue), NetworkDataType.Cooldown);
    }

    /// <summary>Undoes the last use.</summary>
    /// <remarks>
    /// Only raises the 8-bit count of charges. The 16-bit count, from which uses are taken, follows from the ticks. Raising it here as well
    /// would return two charges.
    /// </remarks>
    public void ResetLastUse()
    {
        SetTick(SkillData.Get<int>(NetworkDataType.LastUseTick));
        var most = SkillData.Get<byte>(NetworkDataType.MaxCharges);
        if (most > 1)
            SkillData.Set((byte)Math.Min(SkillData.Get<byte>(NetworkDataType.CurrentCharges) + 1, most), NetworkDataType.CurrentCharges);
    }

    /// <summary>Makes the skill ready with all its charges.</summary>
    public void ResetUse()
    {
        if (SkillData.Get<int>(NetworkDataType.NextAvailableTick) != 0)
            SetTick(0);

        SkillData.Set(SkillData.Get<byte>(NetworkDataType.MaxCharges), NetworkDataType.CurrentCharges);
    }

    /// <summary>Takes a charge; false when charges were already missing, so that their cooldown runs on.</summary>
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
