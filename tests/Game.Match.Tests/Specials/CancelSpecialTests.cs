/*
 * Tests how the cancelling of a special travels from the player's client to the server and on to
 * the other client. A Flight component on each side stands in for the running special: CanCancel
 * decides whether the cancel is accepted, and Landings counts how often it arrived.
 */
using Engine.Network;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Inventory;

namespace Game.Match.Tests.Specials;

public sealed class CancelSpecialTests
{
    /// <summary>The cancel goes to the server first, and from there to the other clients.</summary>
    [Fact]
    public void A_special_ends_once_on_each_side_and_only_while_it_can()
    {
        using var world = new FighterWorld(clients: 2, new NetworkConditions { Delay = 0.05 });
        var refused = new List<string>();
        var holder = world.Match.Clients[0].Run(() => new GameInputHolder { Behaviour = world.Own.GetComponent<GameInputController>() });
        holder.OnSlotError += (slot, error) => refused.Add($"{slot} {error}");
        var flight = world.OnServer(static fighter => fighter.GetSkillInSlot(InventorySlotType.Special)!.SkillData.Copy());
        flight.Set((byte)SkillSubCategory.LowFlight, NetworkDataType.SubCategory);
        world.Add(world.Fighter, world.Match.Server.Run(() => new SkillProfile(flight)));
        // The changed skill has to reach the clients before the first cancel.
        world.Match.Ticks(6);
        var flights = world.Match.Sides.Select(side => side.Run(() => side.Find(world.Fighter).SceneObject.AddComponent<Flight>())).ToList();
        void Cancel() => world.Match.Clients[0].Run(holder.SpecialCanceled);

        // Nobody flies yet, so the client refuses this at once, before another tick has passed.
        Cancel();
        Assert.Equal(["Special CantUse"], refused);

        flights.ForEach(static flight => flight.IsFlying = true);
        Cancel();
        world.Match.Ticks(12);
        Assert.All(flights, static flight => Assert.Equal(1, flight.Landings));
        Assert.Single(refused);
    }

    /// <summary>
    /// Cancel leaves IsFlying as it is, so CanCancel stays true and a second arrival would raise
    /// Landings to 2.
    /// </summary>
    private sealed class Flight : Component, ICancellableSkill
    {
        public bool IsFlying { get; set; }

        public int Landings { get; private set; }

        public bool CanCancel() => IsFlying;

        public void Cancel() => Landings++;
    }
}
