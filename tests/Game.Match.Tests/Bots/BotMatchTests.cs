using System.Numerics;
using Engine.Navigation;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;

namespace Game.Match.Tests.Bots;

public sealed class BotMatchTests
{
    private const float Side = 60;

    [Fact]
    public void Bots_arm_themselves_and_fight_until_one_is_left()
    {
        using var match = Open();
        var kills = 0;
        match.Referee.ServerOnDie += (_, killer) => kills += killer.Exists() ? 1 : 0;
        var players = match.Referee.PlayersCollection;
        match.Wait(5);
        Assert.All(players.AllInGamePlayers, static player => Assert.True(player.GetComponent<HealthController>()!.IsFullHp));

        match.Wait(40);
        Assert.True(players.BotsInGame.Count(static bot => bot.GetComponent<GameInventoryController>()!.GetWeaponsCount() > 0) > players.BotsInGame.Count / 2);
        for (var seconds = 0; seconds < 90 && match.Referee.State == MatchState.Running; seconds++)
            match.Wait(1);

        Assert.NotEqual(MatchState.Running, match.Referee.State);
        Assert.InRange(kills, 10, 31);
        Assert.Empty(match.Errors);
    }

    [Fact]
    public void A_wounded_bot_heals_and_keeps_away_from_who_is_stronger()
    {
        using var match = Open();
        match.ServerSide.Run(() =>
        {
            var bots = match.Referee.PlayersCollection.BotsInGame.Take(2).Select(static bot => bot.GetComponent<PlayerBotController>()!).ToArray();
            var (weak, strong) = (bots[0], bots[1]);
            Assert.False(weak.CanIWinThisBattle(strong.SceneObject) && strong.CanIWinThisBattle(weak.SceneObject));
            weak.Health.TakeDamage(weak.Health.CurrentHealth * 3 / 4, strong.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
            Assert.False(weak.CanIWinThisBattle(strong.SceneObject));
            Assert.True(strong.CanIWinThisBattle(weak.SceneObject));

            weak.Memory.Target = strong.SceneObject;
            var away = weak.Transform.Position - strong.Transform.Position;
            Assert.True(Vector3.Dot(weak.Route.GetPointToMove() - weak.Transform.Position, away) >= 0);
        });
    }

    /// <summary>A hosted match of bots on a bare meadow, with a player who does nothing.</summary>
    private static OpenMatch Open()
    {
        var (match, _) = OpenMatch.Hosted("ann", areBotsIdle: false);
        match.ServerSide.Run(static () =>
        {
            var ground = new NavigationMeshBuilder { AgentRadius = 0.4f };
            ground.AddGround(new Vector2(-Side), new Vector2(Side));
            Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();

            // The zone is in a hurry.
            var zone = GameCore.Instance!.CurrentRuleset.RedZoneData!;
            (zone.Phase1DurationSeconds, zone.Phase2DurationSeconds, zone.TotalDurationSeconds, zone.InitialRadius) = (45, 70, 90, 100);
        });
        return match;
    }
}
