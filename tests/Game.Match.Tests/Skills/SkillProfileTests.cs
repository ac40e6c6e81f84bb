/*
 * Checks the cooldown arithmetic of SkillProfile and its copying through bytes. The tests fill a
 * NetworkData, wrap it in a profile, call the profile and read the results from the data, on which
 * the profile works directly. NetworkData keeps a value per key and type, so a value must be read
 * with the type it was written with. Cooldowns are in milliseconds and a tick lasts 50 of them, so
 * 1500 become 30 ticks.
 */
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Testing;

namespace Game.Match.Tests.Skills;

public sealed class SkillProfileTests : RuntimeTest
{
    /// <summary>
    /// The cooldown, cut by the reduction, and the duration are turned into ticks and added to the
    /// current tick; a half goes to the even number. 100 + 1575 / 50 is 131.5 and gives 132, and
    /// 1500 * 0.75 / 50 is 22.5 and gives 22. With 0 charges, the count stays at 0.
    /// </summary>
    [Theory]
    [InlineData(100, 1500, 0, 1, 1, 0, 130, 0)]
    [InlineData(100, 1500, 500, 1, 1, 0, 140, 0)]       // a channelled skill adds its duration
    [InlineData(100, 1525, 0, 1, 1, 0, 130, 0)]         // 130.5 is rounded to the even number
    [InlineData(100, 1575, 0, 1, 1, 0, 132, 0)]
    [InlineData(100, 1500, 0, 3, 3, 0, 130, 2)]
    [InlineData(100, 1500, 0, 2, 3, 0, 7, 1)]           // the cooldown of the first charge runs already
    [InlineData(100, 1500, 0, 0, 1, 0, 130, 0)]
    [InlineData(0, 1500, 0, 1, 1, 0.25f, 22, 0)]        // 22.5 is rounded down
    public void Using_a_skill_starts_its_cooldown(int tick, short cooldown, short duration, short charges, byte mostCharges, float reduction, int next, short chargesLeft)
    {
        var data = new NetworkData();
        data.Set(cooldown, NetworkDataType.Cooldown);
        data.Set(mostCharges, NetworkDataType.MaxCharges);
        // The 7 survives only in the case with 2 of 3 charges, where an earlier use has already
        // started the cooldown.
        data.Set(7, NetworkDataType.NextAvailableTick);
        data.Set(true, NetworkDataType.WasInsideBarrel);
        if (duration > 0)
        {
            data.Set(true, NetworkDataType.IsChanneling);
            data.Set(duration, NetworkDataType.Duration);
        }

        new SkillProfile(data).Use(tick, charges, reduction, syncTickOnly: false);

        Assert.Equal(next, data.Get<int>(NetworkDataType.NextAvailableTick));
        Assert.Equal(chargesLeft, data.Get<short>(NetworkDataType.CurrentCharges));
        Assert.Equal(tick, data.Get<int>(NetworkDataType.LastUseTick));
        Assert.False(data.Get<bool>(NetworkDataType.WasInsideBarrel));
    }

    [Fact]
    public void A_skill_without_cooldown_is_ready_at_once()
    {
        var skill = new SkillProfile(new NetworkData());
        skill.Use(50, 1, 0, syncTickOnly: false);

        Assert.Equal(50, skill.SkillData.Get<int>(NetworkDataType.NextAvailableTick));
        Assert.False(skill.SkillData.Has<short>(NetworkDataType.CurrentCharges));
        Assert.Equal(0, skill.RemainingTimeFromLastUse);
    }

    [Theory]
    [InlineData(30, 1500)]
    [InlineData(-5, 0)]
    [InlineData(700, short.MaxValue)] // 35 seconds do not fit into a short
    public void The_rest_of_a_cooldown_becomes_its_length(int next, short cooldown)
    {
        // The rest is counted from tick 0: 30 * 50 gives 1500. A tick in the past gives 0 and no
        // negative length, and 700 * 50 = 35000 is cut to 32767.
        var skill = new SkillProfile(new NetworkData());
        skill.SetTick(next);
        skill.SetCooldownBasedOnNextAvailableTick();

        Assert.Equal(cooldown, skill.SkillData.Get<short>(NetworkDataType.Cooldown));
    }

    [Fact]
    public void Undoing_a_use_gives_back_one_charge_at_most()
    {
        var data = new NetworkData();
        data.Set((byte)3, NetworkDataType.MaxCharges);
        // The same key holds a byte and a short side by side. Undoing raises the byte from 2 to 3,
        // where MaxCharges stops the second call, and leaves the short at 1.
        data.Set((byte)2, NetworkDataType.CurrentCharges);
        data.Set((short)1, NetworkDataType.CurrentCharges);
        data.Set(80, NetworkDataType.LastUseTick);
        var skill = new SkillProfile(data);

        skill.ResetLastUse();
        skill.ResetLastUse();

        Assert.Equal(3, data.Get<byte>(NetworkDataType.CurrentCharges));
        Assert.Equal(1, data.Get<short>(NetworkDataType.CurrentCharges));
        Assert.Equal(80, data.Get<int>(NetworkDataType.NextAvailableTick));
    }

    [Fact]
    public void A_copy_through_bytes_is_alike_and_independent()
    {
        var data = new NetworkData();
        data.Set((byte)SkillCategory.WeaponBow, NetworkDataType.Category);
        data.Set((byte)SkillRarity.Epic, NetworkDataType.Rarity);
        data.Set(true, NetworkDataType.LockWeaponsOnAim);
        data.Set<List<int>>([4, 202], NetworkDataType.LockOriginImmunities);
        var skill = new SkillProfile(data);

        var copy = new SkillProfile(skill.GetProfileData());
        // The copy is changed before the comparisons, so that the last assertion shows whether the
        // two profiles share their data.
        copy.SetTick(9);

        Assert.Equal(SkillCategory.WeaponBow, copy.Category);
        Assert.True(copy.LockWeaponsOnAim);
        Assert.Equal([LockOrigin.Stun, LockOrigin.SecondConsumableAim], copy.LockOriginImmunities);
        Assert.Equal(0, copy.CompareRarity(skill));
        Assert.False(data.Has<int>(NetworkDataType.NextAvailableTick));
    }
}
