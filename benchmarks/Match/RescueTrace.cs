/*
 * Measures whether bots help a teammate who has been knocked down near them. Run plays trio
 * matches without a window, and in each it repeatedly warps a bot next to a standing teammate,
 * knocks it down and waits for a revival to begin. A case without help prints samples of what the
 * teammates were doing. When a match offers no more pairs, it is brought to its end and the next
 * one begins, until enough cases are counted.
 */
using System.Numerics;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Benchmarks.Match;

internal static class RescueTrace
{
    public static void Run(int cases)
    {
        using var match = new HeadlessMatch();
        var (helped, left) = (0, 0);
        for (var n = 0; n < cases;)
        {
            match.Begin("trio");
            // Lets 300 frames pass, 15 seconds at 20 a second, before the first case.
            for (var i = 0; i < 20 * 15; i++) match.Frame();
            while (match.Referee.State == MatchState.Running && n < cases)
            {
                var all = match.Referee.PlayersCollection.BotsInGame.ToArray();
                (SceneObject Victim, SceneObject Friend)? pick = null;
                // The shared random order has no seed, so two runs choose different victims.
                foreach (var bot in all.OrderBy(_ => Random.Shared.Next()))
                {
                    if (!bot.Exists() || bot.GetComponent<HealthController>() is not { IsOnGround: false } h || h.IsDead()) continue;
                    // The team's list can contain the bot itself, which must not count as its own
                    // helper.
                    var friend = GameCore.TeamManager!.GetTeamObjects(bot.GetComponent<PlayerController>()!.NetId, strongOnly: false).FirstOrDefault(x => x.Exists() && x != bot && x.GetComponent<HealthController>() is { IsOnGround: false } f && !f.IsDead());
                    if (friend != null) { pick = (bot, friend); break; }
                }
                // No frame passes while picking, so trying again here would find the same state
                // forever. Leaving the loop ends this match instead.
                if (pick is not { } p) break;
                n++;
                p.Victim.GetComponent<MovementController>()!.SyncWarp(PhysicsHelper.GetLanding(p.Friend.Transform.Position + 4 * Vector3.UnitX));
                // The loop below runs only while the victim lies on the ground. If this damage
                // does not leave it there, the case counts as not helped at once.
                p.Victim.GetComponent<HealthController>()!.TakeDamage(int.MaxValue, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
                var health = p.Victim.GetComponent<HealthController>()!;
                var isHelped = false; var log = new List<string>();
                // Waits at most 1200 frames. Only the start of a revival counts as help; a victim
                // that dies or vanishes, or a match that ends first, counts as left.
                for (var t = 0; t < 20 * 60 && !isHelped && p.Victim.Exists() && health.IsOnGround && match.Referee.State == MatchState.Running; t++)
                {
                    match.Frame();
                    isHelped = p.Victim.Exists() && p.Victim.GetComponent<RevivalController>()!.IsHealing;
                    // Samples at t = 10, 70, 130 and so on, which is every 60 frames.
                    if (t % 60 != 10 || !p.Victim.Exists()) continue;
                    foreach (var m in GameCore.TeamManager!.GetTeamObjects(p.Victim.GetComponent<PlayerController>()!.NetId, strongOnly: false))
                    {
                        if (!m.Exists() || m == p.Victim || m.GetComponent<PlayerBotController>() is not { } b) continue;
                        var hc = m.GetComponent<HealthController>()!;
                        log.Add($"   t{t} {m.Name} ground={hc.IsOnGround} dead={hc.IsDead()} away={Vector3.Distance(m.Transform.Position, p.Victim.Transform.Position):0.0} helps={b.HelpingTeamMember?.Name} safe={b.IsOnSafeArea(p.Victim.Transform.Position)} target={b.Memory.Target?.Name} bot={b.GetType().Name} at={m.Transform.Position} victim={p.Victim.Transform.Position} floor={Game.Match.Arena.ArenaRoot.FloorAt(p.Victim.Transform.Position.ToVector2())} nav={PhysicsHelper.IsPointInNavMesh(p.Victim.Transform.Position)} hp={hc.CurrentHealthPercent:0.00}");
                    }
                }
                if (isHelped) helped++; else { left++; Console.WriteLine($"case {n} not helped: {p.Victim.Name}"); log.ForEach(Console.WriteLine); }
                for (var i = 0; i < 20 * 4; i++) match.Frame();
            }
            // Kills all bots but the first, again every 40 frames, until the match is no longer
            // running. The array keeps the loop valid if a death changes the collection.
            while (match.Referee.State == MatchState.Running) { foreach (var b in match.Referee.PlayersCollection.BotsInGame.Skip(1).ToArray()) b.GetComponent<HealthController>()!.DoOnDieLogic(); for (var i = 0; i < 40; i++) match.Frame(); }
            match.End();
        }
        Console.WriteLine($"helped {helped}, left {left}");
    }
}
