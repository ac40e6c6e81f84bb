/*
 * Checks that moons and cooldown bars show the time that is really left. Two tests let something
 * run on the server, have one player miss its beginning through distance, a new connection or a
 * change of the watched player, and compare what is drawn on the clients. The third checks what
 * ends a moon early and what does not.
 */
using System.Numerics;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Tests.Flow;
using Game.Match.WorldHud;

namespace Game.Match.Tests.Players;

/// <summary>Players who come into sight, come back or start to watch see how long something still lasts, and not how long it lasted at first.</summary>
public sealed class RemainingTimeTests
{
    [Theory]
    [InlineData(0.7)]
    [InlineData(4)]
    public void Whoever_meets_a_wolf_during_or_after_its_howls_sees_the_same_moon(double seconds)
    {
        using var match = OpenMatch.Dedicated(animals: ["wolf", "frog", "lion", "cat"]);
        match.Characters["ann"] = "wolf";
        var (ann, bob, cal) = (match.Join("ann"), match.Join("bob"), match.Join("cal"));
        match.Wait(4);
        Put(match, bob, ann, 3);
        // Bob stands near and sees the howls from the start, while cal is 100 units away and comes
        // close only later. That client has to work out the moon without having seen it rise.
        Put(match, cal, ann, 100);
        match.Wait(1);
        ann.Do(static input => input.SpecialInputDown(Vector2.UnitX));
        match.Wait(seconds);
        Put(match, cal, ann, 5);
        match.Wait(1);
        var phase = PhaseFor(bob);
        // The ball's turn shows how far the moon has got. Between 5 and 175 degrees it is neither
        // at its start nor at its end, where two viewers could agree by chance.
        Assert.InRange(phase, 5, 175);
        Assert.Equal(phase, PhaseFor(cal), 5f);

        float PhaseFor(Visitor viewer) => viewer.Side.Run(() =>
            viewer.Side.Find(ann.Own!).GetComponentsInChildren<HowlMoon>().Single().Transform.Find("Ball")!.LocalEulerAngles.Y);
    }

    [Fact]
    public void The_moon_over_a_wolf_outlasts_a_stronger_speed_but_not_a_fall()
    {
        using var match = OpenMatch.Dedicated(gameMode: "trio", animals: ["wolf", "frog", "lion", "cat"]);
        // With cal as a partner still standing, ann falls to the ground when she is killed, which
        // the check of IsOnGround confirms.
        match.Parties["ann"] = match.Parties["cal"] = "friends";
        match.Characters["ann"] = "wolf";
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Join("cal");
        match.Wait(4);
        Put(match, bob, ann, 3);
        match.Wait(1);
        ann.Do(static input => input.SpecialInputDown(Vector2.UnitX));
        match.Wait(2.5);
        var wolf = match.ServerSide.Find(ann.Own!).SceneObject;
        match.ServerSide.Run(() => wolf.GetComponent<StatusSystem>()!.Apply(
            GameCore.Config.Load<StatusBehaviour>("SpeedUpStatusBehaviour")!, duration: 10, source: null, StatusAttributes.Of(20), EffectType.PrimalSpeed));
        match.Wait(1);
        Assert.True(IsMoonUp());

        match.Kill([wolf]);
        match.Wait(0.5);
        Assert.True(wolf.GetComponent<HealthController>()!.IsOnGround);
        Assert.False(IsMoonUp());

        bool IsMoonUp() => bob.Side.Run(() => bob.Side.Find(ann.Own!).GetComponentsInChildren<HowlMoon>().Any());
    }

    [Fact]
    public void Whoever_comes_back_or_turns_to_another_player_sees_the_same_bar()
    {
        using var match = OpenMatch.Dedicated();
        var (ann, bob) = (match.Announce("ann"), match.Announce("bob"));
        foreach (var player in (Visitor[])[ann, bob])
        {
            // The HUD is added between announcing and connecting, so that it is there before the
            // player enters the match.
            player.Side.Run(AddHud);
            player.Connect();
        }

        match.Wait(5);
        match.ServerSide.Run(() => match.ServerSide.Find(ann.Own!).ServerNotifyStartCooldownBar(20));
        match.Wait(5);
        ann = match.Return(ann, "ann");
        match.Wait(0.5);
        var share = ShareFor(ann);
        // Of the 20 s at least 5.5 have passed, so at most 14.5 / 20 = 0.725 is left. A bar that
        // began again on return would show about 0.975.
        Assert.InRange(share, 0.6f, 0.74f);

        match.Kill([match.ServerSide.Find(bob.Own!).SceneObject]);
        match.Wait(3);
        // Bob is the only one killed, so the first spectator is he.
        match.ServerSide.Run(() => match.Referee.PlayersCollection.SpectatorsPool.Players[0].GetComponent<PlayerSpectatorController>()!.SetTarget(match.ServerSide.Find(ann.Own!).SceneObject));
        match.Wait(0.5);
        share = ShareFor(ann);
        Assert.InRange(share, 0.3f, 0.6f);
        Assert.Equal(share, ShareFor(bob), 0.02f);

        static void AddHud()
        {
            var hud = RectTransform.Create("HUD");
            hud.SceneObject.Tag = GameplayWorldHUD.ObjectTag;
            hud.AddComponent<Canvas>();
            hud.AddComponent<GameplayWorldHUD>();
            hud.SceneObject.KeepAcrossScenes();
        }

        // The filled part of the only bar that the player sees.
        static float ShareFor(Visitor viewer) => viewer.Side.Run(static () =>
            Runtime.Current.Scenes.FindAll<PlayerUIRenderer>().SelectMany(static label => label.GetComponentsInChildren<Image>()).Single(static image => image.Name == "cooldownFill").FillAmount);
    }

    /// <summary>
    /// The warp happens on the server, along X from the other player's position; callers wait
    /// afterwards so that the clients can follow.
    /// </summary>
    private static void Put(OpenMatch match, Visitor player, Visitor other, float distance) => match.ServerSide.Run(() =>
        match.ServerSide.Find(player.Own!).GetComponent<MovementController>()!.SyncWarp(match.ServerSide.Find(other.Own!).Transform.Position + new Vector3(distance, 0, 0)));
}
