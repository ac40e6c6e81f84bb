/*
 * Checks the macaw's songs: what each does, how one replaces another, how long the music lasts,
 * and what stops it. The direction of the aim chooses the song, and a use during the music changes
 * the song instead of starting anew. Durations are measured by counting the ticks in which
 * MusicAuraController is active on the server. Foes 3 units away are within earshot, those 9 away
 * are not.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class BlueMacawTests
{
    private static readonly Vector2 Speed = Vector2.UnitX;
    private static readonly Vector2 Damage = -Vector2.UnitX;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Each_song_does_something_else_and_it_may_change_them_at_any_time(bool host)
    {
        using var match = new SpecialMatch("BlueMacaw", host, new Vector3(3, 0, 0), new Vector3(0, 0, 9));
        var (own, foe) = (match.Of<HealthController>(), match.Foes[0]);
        match.OnServer(() => own.TakeDamage(2000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));

        Assert.True(match.Use(Damage));
        match.World.Ticks(40);
        Assert.Equal([true, false], match.AreHurt);
        // Exactly 2000 is still missing, so the damage song gives its singer no health.
        Assert.Equal(2000, own.MaxHealth - own.CurrentHealth);

        var hurt = foe.CurrentHealth;
        // The wheel of songs sends the chosen song itself instead of a direction.
        Assert.True(match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!.AddInputInBuffer(
            new MusicAuraSpecialGameInput(Damage, match.Player.Tick, MusicAuraType.Heal), sendToServer: true)));
        match.World.Ticks(40);
        // The foe's health was read just before the change, so any later loss would mean that the
        // damage song still works beneath the healing one.
        Assert.Equal(hurt, foe.CurrentHealth);
        Assert.True(own.MaxHealth - own.CurrentHealth < 2000);

        Assert.True(match.Use(Speed));
        match.World.Ticks(20);
        Assert.All(match.World.Sides, side => Assert.Equal(MusicAuraType.Speed, side.Find(match.Animal).GetComponent<MusicAuraController>()!.ActiveMusicAura));
        Assert.True(match.OnServer(() => match.Of<MovementController>().Speed > match.Of<MovementController>().RawSpeed));

        match.World.Ticks(70);
        // The music has run out by itself, as the closing "+Speed None" shows, and another use is
        // refused.
        Assert.False(match.Use(Speed));
        Assert.All(match.Spectators, side => Assert.Equal(["+None Damage", "+Damage Heal", "+Heal Speed", "+Speed None"], match.Shown(side)));
        match.AssertNothingLeft();
    }

    /// <summary>Guards can be won over in the middle of a song.</summary>
    [Fact]
    public void Its_songs_treat_an_enemy_as_a_friend_from_the_moment_he_is_one()
    {
        using var match = new SpecialMatch("BlueMacaw", foes: new Vector3(3, 0, 0));
        var foe = match.Foes[0];
        Assert.True(match.Use(Damage));
        match.World.Ticks(40);
        Assert.Equal([true], match.AreHurt);

        match.MakeFriends();
        // Three ticks let the change of sides take effect before the health is read.
        match.World.Ticks(3);
        var health = foe.CurrentHealth;
        match.World.Ticks(40);
        // The music must still be playing, or the unchanged health would prove nothing.
        Assert.True(match.Of<MusicAuraController>().IsActive);
        Assert.Equal(health, foe.CurrentHealth);
    }

    [Theory]
    [InlineData(3, 200)]
    [InlineData(9, 140)]
    public void Whoever_has_an_audience_plays_longer(float distance, int ticks)
    {
        using var match = new SpecialMatch("BlueMacaw", foes: new Vector3(distance, 0, 0));
        Assert.True(match.Use(Damage));
        var playing = 0;
        // 240 ticks outlast the longest expected music of 200, so the count covers all of it.
        match.World.Ticks(240, () => playing += match.Of<MusicAuraController>().IsActive ? 1 : 0);
        Assert.InRange(playing, ticks - 3, ticks + 3);
        // The longer play must not be written into the skill's data. Its 7000 match the 140 ticks
        // without an audience, at 50 a tick.
        Assert.All(match.World.Sides, side => Assert.Equal(7000, side.Find(match.Animal).GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.Special)!.SkillData.Get<short>(NetworkDataType.Duration)));
    }

    /// <summary>The client does not know at once that the music is over, and goes on changing the song.</summary>
    [Fact]
    public void Changes_of_song_neither_prolong_the_music_nor_return_its_use()
    {
        using var match = new SpecialMatch("BlueMacaw", foes: new Vector3(9, 0, 0));
        Assert.True(match.Use(Damage));
        var playing = 0;
        match.World.Ticks(200, () =>
        {
            playing += match.Of<MusicAuraController>().IsActive ? 1 : 0;
            // The result is ignored, since uses are refused once the music is over.
            match.Use(Speed);
        });
        // With nobody near, the music keeps its plain 140 ticks, give or take 3, despite a change
        // asked for in every tick.
        Assert.InRange(playing, 137, 143);
        // Had a change given the use back, the special would be ready here.
        Assert.All(match.World.Sides, side => Assert.False(side.Run(() => side.Find(match.Animal).GetComponent<GameInventoryController>()!.CanUseSkill(InventorySlotType.Special))));
    }

    [Theory]
    [InlineData("stun")]
    [InlineData("death")]
    public void Who_falls_stops_playing(string what)
    {
        using var match = new SpecialMatch("BlueMacaw", foes: new Vector3(3, 0, 0));
        Assert.True(match.Use(Speed));
        match.World.Ticks(20);
        match.Suffer(what);
        match.World.Ticks(30);
        Assert.All(match.World.Sides, side => Assert.False(side.Find(match.Animal).GetComponent<MusicAuraController>()!.IsActive));
        match.AssertNothingLeft();
    }
}
