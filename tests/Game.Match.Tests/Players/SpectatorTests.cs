/*
 * Checks whom a dead player watches on the server, and what his client learns about the one he
 * watches. The tests kill players through the match, wait, and read or set the target in the
 * PlayerSpectatorController of an entry in the spectators' pool. The first two are about the
 * switch to the killer after SecondsWithKiller. The third sets the target by hand and compares
 * server and client. The pool is read by position, so the order of the deaths matters.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;

namespace Game.Match.Tests.Players;

public sealed class SpectatorTests
{
    /// <summary>Seconds after which a dead player watches the killer.</summary>
    private const double SecondsWithKiller = 3;

    [Fact]
    public void A_busy_server_shows_a_dead_player_his_killer_too()
    {
        using var match = OpenMatch.Dedicated();
        match.Join("ann");
        match.Wait(3);
        var players = match.Referee.PlayersCollection;
        var killer = players.BotsInGame[^1];
        match.Kill([players.RealPlayersPool.GetPlayerObject("ann")!], killer);
        // The waits add up to 2.2 + 0.5 + 0.5 = 3.2 seconds. The moment for the killer, at 3
        // seconds, thus comes shortly after the long frame.
        match.Wait(2.2);

        // One long frame, in which several ticks pass at once.
        match.Wait(0.5, static _ => 2);
        match.Wait(0.5);
        Assert.Equal(killer, players.SpectatorsPool.Players[0].GetComponent<PlayerSpectatorController>()!.TargetObj);
    }

    [Fact]
    public void A_dead_player_watches_neither_a_dead_killer_nor_one_whom_he_has_left_for_another()
    {
        using var match = OpenMatch.Dedicated();
        match.Join("ann");
        match.Join("bob");
        match.Wait(3);
        // A copy keeps the numbers of the bots fixed, even if the collection changes when one of
        // them dies.
        var bots = match.Referee.PlayersCollection.BotsInGame.ToArray();
        match.Kill([FindPlayer("ann")], bots[0]);
        // The killer dies before the three seconds are over, so the switch to him comes due when
        // he is already dead.
        match.Kill([bots[0]]);
        match.Wait(SecondsWithKiller);
        // Any other bot will do, but neither the dead killer nor bob.
        Assert.Contains(FindWatched(), bots[1..]);

        match.Kill([FindPlayer("bob")], bots[2]);
        // The choice of another target also falls within the three seconds, and must outlast the
        // moment at which bots[2] would be shown.
        match.ServerSide.Run(() => FindSpectator().SetTarget(bots[3]));
        match.Wait(SecondsWithKiller);
        Assert.Equal(bots[3], FindWatched());

        SceneObject FindPlayer(string name) => match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject(name)!;

        // Takes the latest spectator: ann in the first half of the test, and bob after his death.
        PlayerSpectatorController FindSpectator() => match.Referee.PlayersCollection.SpectatorsPool.Players[^1].GetComponent<PlayerSpectatorController>()!;

        SceneObject FindWatched() => match.ServerSide.Run(() => FindSpectator().TargetObj!);
    }

    [Fact]
    public void Whoever_watches_somebody_sees_what_his_binoculars_show_and_when_his_special_is_ready()
    {
        using var match = OpenMatch.Dedicated();
        // Has to be set before bob joins, as the test needs his special.
        match.Characters["bob"] = "elephant";
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Wait(3);
        var players = match.Referee.PlayersCollection;
        match.Kill([players.RealPlayersPool.GetPlayerObject("ann")!]);
        match.Wait(SecondsWithKiller);
        var (bot, elephant) = (players.BotsInGame[0].GetComponent<PlayerController>()!, match.ServerSide.Find(bob.Own!));
        // The elephant comes last on purpose: ann is still watching him when the steps after the
        // loop begin.
        foreach (var watched in (PlayerController[])[bot, elephant])
        {
            Watch(watched);
            match.ServerSide.Run(() => watched.UpdateMinimapModifier(new MiniMapModifier(IsInfraredVisionEnabled: true, InfraredRadius: 1000)));
            match.Wait(1);
            // The modifier was set on the server, and is looked for in ann's copy of the watched
            // player.
            Assert.NotNull(ann.Side.Run(() => ann.Side.Find(watched).GetMinimapInfraredData()));
        }

        match.ServerSide.Run(() => elephant.GetComponent<WaterGunController>()!.Execute(Vector2.UnitX));
        match.Wait(4);
        AssertKnown();

        // Changes the waiting time without a new use of the special, so the client must hear of
        // that as well.
        match.ServerSide.Run(() => elephant.GetComponent<GameInventoryController>()!.ReduceCooldownSpecialNode(100));
        match.Wait(0.2);
        AssertKnown();

        // Ann has not seen how he used it.
        Watch(bot);
        // The tick changes while ann watches the bot. She can know it afterwards only if she is
        // told on her return to the elephant.
        match.ServerSide.Run(() => elephant.GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.Special)!.SetTick(5000));
        Watch(elephant);
        match.Wait(0.2);
        AssertKnown();

        match.ServerSide.Run(() => elephant.GetComponent<GameInventoryController>()!.ResetCooldown(InventorySlotType.Special));
        match.Wait(0.2);
        AssertKnown();

        void Watch(PlayerController watched) => match.ServerSide.Run(() => players.SpectatorsPool.Players[0].GetComponent<PlayerSpectatorController>()!.SetTarget(watched.SceneObject));

        // The two sides may differ by one tick: 5000 and 5001 pass, 5000 and 5002 do not.
        void AssertKnown() => Assert.Equal(match.ServerSide.Run(() => FindReadyTick(elephant)), ann.Side.Run(() => FindReadyTick(ann.Side.Find(elephant))), 1.0);

        static int FindReadyTick(PlayerController player) =>
            player.GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.Special)!.SkillData.Get<int>(NetworkDataType.NextAvailableTick);
    }
}
