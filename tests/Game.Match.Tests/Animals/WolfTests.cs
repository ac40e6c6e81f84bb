/*
 * Checks the wolf's howls, which raise its speed, and the bloodlust that a badly hurt foe wakes in
 * it. The tests run a SpecialMatch by ticks, read speed and health on the server, and look at what
 * each client was shown. Howls are counted by the "+Howl_" prefix, while the passive is recorded
 * under a prefix of its own.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class WolfTests
{
    [Theory]
    [InlineData(0, 3)]
    [InlineData(17, 1)]
    public void Each_howl_makes_it_stronger_until_it_stops(int ticksToCancel, int howls)
    {
        using var match = new SpecialMatch("Wolf", foes: new Vector3(3, 0, 0));
        // The speed before the howl is kept as the measure for three checks: the wolf gets faster,
        // its foe does not, and the wolf returns to exactly this value.
        var speed = match.World.Server.Run(() => match.Of<MovementController>().Speed);
        Assert.True(match.Use());
        if (ticksToCancel > 0)
        {
            match.World.Ticks(ticksToCancel);
            match.Cancel();
        }

        // Both cases are checked 45 ticks after the use: the second waits 17, cancels and waits 28
        // more. That is time for three howls, so a single one shows that the cancel stopped the
        // rest.
        match.World.Ticks(45 - ticksToCancel);
        Assert.All(match.World.Clients, side => Assert.Equal(howls, match.Shown(side).Count(static shown => shown.StartsWith("+Howl_", StringComparison.Ordinal))));
        Assert.True(match.World.Server.Run(() => match.Of<MovementController>().Speed) > speed);
        Assert.Equal(speed, match.World.Server.Run(() => match.Foes[0].GetComponent<MovementController>()!.Speed), 0.3f);
        match.World.Ticks(130);
        Assert.Equal(speed, match.World.Server.Run(() => match.Of<MovementController>().Speed));
        match.AssertNothingLeft();
    }

    [Fact]
    public void Who_is_knocked_down_howls_no_more()
    {
        // The time on the ground is raised to 60 seconds so that the wolf is still lying there at
        // the final check, 60 ticks after it falls.
        using var match = SpecialMatch.InTheOpen("Wolf", host: false, static rules => rules.MaxOnGroundTimeInSeconds = 60, new Vector3(3, 0, 0));
        match.MakeFriends();
        match.World.Ticks(10);
        Assert.True(match.Use());
        match.World.Ticks(17);
        match.Suffer("death");
        // An undisturbed wolf finishes three howls within 45 ticks. Here 77 pass after the use, so
        // further howls would have been seen.
        match.World.Ticks(60);
        Assert.True(match.OnServer(() => match.Of<HealthController>().IsOnGround));
        Assert.All(match.World.Clients, side => Assert.Single(match.Shown(side), static shown => shown.StartsWith("+Howl_", StringComparison.Ordinal)));
    }

    [Fact]
    public void Weak_prey_wakes_its_bloodlust_for_a_while()
    {
        using var match = new SpecialMatch("Wolf", foes: new Vector3(8, 0, 0));
        var passive = match.Of<BloodlustController>();
        match.World.Ticks(5);
        Assert.False(passive.IsActive);

        // The foe loses seven tenths of its health and keeps three. No attacker is given, so the
        // bloodlust must react to the foe's state and not to who caused it.
        match.OnServer(() => match.Foes[0].TakeDamage(match.Foes[0].MaxHealth * 7 / 10, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        match.World.Ticks(3);
        Assert.True(passive.IsActive);
        // While the passive runs, 57 points of bow damage shrink to 40, about three tenths less.
        Assert.Equal(40, match.World.Server.Run(() => passive.ReduceDamage(57, ChangeHealthOrigin.DamageBow)));
        match.World.Ticks(102);
        Assert.False(passive.IsActive);
        Assert.All(match.World.Clients, side => Assert.Equal(["passive +Howl", "passive -Howl"], match.Shown(side)));

        // Even after this time, when the passive could start again, a wolf that is down must not get it.
        match.Suffer("death");
        match.World.Ticks(250);
        Assert.False(passive.IsActive);
    }
}
