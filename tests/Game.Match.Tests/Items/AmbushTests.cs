/*
 * Lets Ann attack Bob out of a bush and checks that he sees the aura of her item, whether or not
 * his client knew her before. The players are moved on the server, the bush is set on each side
 * that has a copy of Ann, and the attack goes through her client's input as in play. The order
 * matters: whether Bob meets Ann before she is hidden makes the difference between the two cases.
 */
using System.Numerics;
using Engine.Particles;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;
using Protos;

namespace Game.Match.Tests.Items;

public sealed class AmbushTests
{
    [Theory]
    [InlineData("electric_gauntlets", "ElectricGauntlets", true)]
    [InlineData("electric_gauntlets", "ElectricGauntlets", false)]
    public void Whoever_is_attacked_out_of_a_bush_sees_the_aura(string item, string effect, bool wasSeen)
    {
        using var match = OpenMatch.Dedicated();
        match.Characters["ann"] = "lion";
        match.Profiles["ann"] = new GetPlayerProfileAnswer { Items = new PlayerProfileItems { Items = { new PlayerProfileItem { Key = item, Level = 10 } } } };
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Wait(4);
        // Bob is sent far away before Ann takes her place, so that he does not meet her too early.
        Put(match, "bob", new Vector3(100, 0, 0));
        Put(match, "ann", Vector3.Zero);
        var bush = new VisibilityConfig { Type = VisibilityType.Grass, IsVisibleByRadius = true, SetVisibleAfterAction = true };
        // In this case Bob comes near while Ann stands in the open, so his client gets its own
        // copy of her before the bush hides her.
        if (wasSeen)
            Put(match, "bob", new Vector3(6, 0, 0));

        // Bob's side is included only if he has seen Ann; otherwise it has no copy of her on which
        // to set the bush.
        foreach (var side in (MatchSide[])[match.ServerSide, ann.Side, .. wasSeen ? (MatchSide[])[bob.Side] : []])
            side.Run(() => side.Find(ann.Own!).GetComponent<VisibilityController>()!.InjectConfiguration(bush));

        Put(match, "bob", new Vector3(6, 0, 0));
        match.Wait(3);
        // Bob now stands 6 units away in both cases. If he had not met Ann before, the bush still
        // keeps her from his client.
        Assert.Equal(wasSeen, bob.Side.Run(() => bob.Seen.ContainsKey("ann")));
        // The attack is dated InputDelay ticks ahead and aimed along x, where Bob stands. It is
        // entered on Ann's client and sent to the server from there.
        ann.Side.Run(() => Assert.True(ann.Own!.GetComponent<GameInputController>()!.AddInput(
            new SpecialGameInput(InventorySlotType.Special, GameCore.Tick + GameConstants.InputDelay, 0, Vector2.UnitX), sendToServer: true, serverValidation: false)));
        match.Wait(1);
        Assert.True(IsPlaying(ann.Side, effect));
        // The attack has revealed Ann, so Bob's client knows her now even in the case where it did
        // not before.
        Assert.True(bob.Side.Run(() => bob.Seen.ContainsKey("ann")));
        Assert.True(IsPlaying(bob.Side, effect));
        match.Wait(6);
        Assert.False(IsPlaying(bob.Side, effect));
    }

    private static SceneObject Of(OpenMatch match, string name) => match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject(name)!;

    private static void Put(OpenMatch match, string name, Vector3 place)
    {
        // The wait after the move gives the clients time to follow, so each call ends with the
        // player in place.
        match.ServerSide.Run(() => Of(match, name).GetComponent<MovementController>()!.SyncWarp(place));
        match.Wait(2);
    }

    /// <summary>
    /// Looks through the whole scene of one side and not just at one player. The name is compared
    /// by its beginning, and the effect must be both playing and active, since a finished one may
    /// still be in the scene.
    /// </summary>
    private static bool IsPlaying(MatchSide side, string effect) => side.Run(() =>
        Runtime.Current.Scenes.FindAll<ParticleSystem>().Any(shown => shown.IsPlaying && shown.SceneObject.ActiveInHierarchy && shown.Name.StartsWith(effect, StringComparison.Ordinal)));
}
