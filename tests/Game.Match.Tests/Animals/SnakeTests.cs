/*
 * Puts the Snake's aimed strike and its poison through a simulated match. A strike is released
 * either with Use or through Aim, which holds the aim for some ticks while the snake can still
 * crawl. The tests then follow the poison's damage over time, or interrupt the aim or strike and
 * check that movement, inventory and aim rotation are released. The nested Aim component records
 * on the clients whether rotation is locked.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Animals;

public sealed class SnakeTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_strikes_from_where_it_is_and_poisons(bool host)
    {
        using var match = new SpecialMatch("Snake", host, new Vector3(4, 0, 0), new Vector3(5.5f, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(15);
        Assert.Equal([true, false], match.AreHurt);
        // The snake hits from a distance of 4 without leaving its place.
        Assert.InRange(match.Position.Length(), 0, 0.2f);
        var bitten = match.Foes[0].CurrentHealth;
        match.World.Ticks(110);
        // Poison takes 55 at a time, and 110 ticks have room for four or five portions, a loss of
        // 220 to 275.
        Assert.InRange(match.Foes[0].CurrentHealth, bitten - 55 * 5, bitten - 55 * 4);
        match.AssertNothingLeft();
    }

    /// <summary>The poison of its weapons is weaker.</summary>
    [Fact]
    public void A_shot_at_a_bitten_enemy_does_not_weaken_the_poison()
    {
        using var match = new SpecialMatch("Snake", foes: new Vector3(4, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(15);
        // The hit carries the effects of the snake's own weapon, and its health loss of 1 falls
        // before the next reading.
        match.OnServer(() => HitDelivery.Deliver(match.Foes[0].SceneObject, new HitData(
            match.Animal.NetId, 1, 1, 0, Vector3.UnitX, Vector3.Zero, 0, SkillCategory.Bow, SkillSubCategory.BowWood, IsCritical: false, match.Of<StatusShootProvider>().GetStatusShootArray())));
        var bitten = match.Foes[0].CurrentHealth;
        match.World.Ticks(110);
        // A loss above 220 shows that the strong poison kept its force. The upper limit of 355
        // leaves room for five strong portions and four of 20 from the weapon.
        Assert.InRange(bitten - match.Foes[0].CurrentHealth, 55 * 4 + 1, 55 * 5 + 20 * 4);
    }

    /// <summary>After two ticks the other clients already know of the strike, which the server then refuses.</summary>
    [Theory]
    [InlineData("stun", 2)]
    [InlineData("stun", 5)]
    [InlineData("death", 5)]
    public void It_is_free_again_when_it_is_stopped(string what, int ticks)
    {
        using var match = new SpecialMatch("Snake", foes: new Vector3(8, 0, 0));
        // The recorders must be attached before the strike, or they would miss the lock.
        var aims = match.World.Clients.ConvertAll(side => side.Run(() => side.Find(match.Animal).SceneObject.AddComponent<Aim>()));
        Assert.True(match.Use());
        match.World.Ticks(ticks);
        match.Suffer(what);
        match.World.Ticks(60);
        match.AssertNothingLeft();
        Assert.All(aims, static aim => Assert.False(aim.IsHeld));
    }

    /// <summary>On a slow connection, the end of the aim must not reach the server after the strike, which it would set free.</summary>
    [Theory]
    [InlineData(0.04)]
    [InlineData(0.12)]
    public void It_crawls_while_it_aims_and_stays_in_place_while_it_strikes(double delay)
    {
        using var match = new SpecialMatch("Snake", host: false, delay, rules: null, new Vector3(20, 0, 0));
        // The input stays set, so the player keeps pushing along Z during both the aim and the
        // strike; only the snake's state decides how far it gets.
        match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!.MoveInputState = new MoveGameInput(Vector2.UnitY, 0));
        match.Aim(Vector2.UnitX, ticks: 20);
        Assert.InRange(match.Position.Z, 1.5f, 3.2f);
        // These ticks give the release time to arrive before the place is noted.
        match.World.Ticks(8);
        var place = match.Position;
        match.World.Ticks(10);
        Assert.Equal(place.Z, match.Position.Z, 0.05f);
    }

    [Fact]
    public void It_can_move_again_when_its_player_is_lost_while_aiming()
    {
        using var match = new SpecialMatch("Snake", foes: new Vector3(8, 0, 0));
        // The aim is still held when the connection drops, so no release from the player can end
        // it.
        match.Aim(Vector2.UnitX, ticks: 10, letGo: false);
        match.Player.Run(match.Player.NetworkClient.Disconnect);
        match.World.Ticks(60);
        // The server has to lift the inventory lock and the changed pace on its own.
        Assert.False(match.OnServer(() => match.Of<GameInventoryController>().IsInventoryLocked));
        Assert.Equal(0, match.PaceOf(match.Animal));
    }

    private sealed class Aim : Component, IAimWeapon
    {
        public bool IsHeld { get; private set; }

        /// <summary>
        /// IsHeld reflects the latest of the two calls, so a lock without a later unlock stays
        /// visible.
        /// </summary>
        void IAimWeapon.LockAllRotationChange() => IsHeld = true;

        void IAimWeapon.UnlockAllRotationChange() => IsHeld = false;
    }
}
