/*
 * Measures the processor time and the garbage of ticks in which every player fires. Run lets a bot
 * match go on for 30 simulated seconds, then Arm places the players in a grid, switches off their
 * bots and gives them weapons. From then on Fire queues the shots before each measured frame. The
 * three rounds continue the same match, and each prints its own line.
 */
using System.Numerics;
using Game.Match.Bots;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Benchmarks.Match;

/// <summary>A server's tick in which 20 players stand close together and use all weapons and specials as soon as they are ready.</summary>
internal static class FiringTick
{
    private const int Seconds = 60;
    private const float Spacing = 3;

    private static readonly InventorySlotType[] Slots = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    public static void Run()
    {
        using var match = new HeadlessMatch();
        match.Begin("solo");
        for (var tick = 0; tick < 30 * GameConstants.TicksPerSecond; tick++)
            match.Frame();

        PlayerController[] players = [.. match.Referee.PlayersCollection.AllInGamePlayers.Select(static player => player.GetComponent<PlayerController>()!)];
        var center = players[0].Transform.Position;
        // Rows of five: player 7 stands at column 2 and row 1, so 6 units along x and 3 along z
        // from where player 0 stood.
        for (var i = 0; i < players.Length; i++)
            Arm(players[i], center + new Vector3(i % 5 * Spacing, 0, i / 5 * Spacing));

        Console.WriteLine($"{players.Length} players, {string.Join(", ", players.Select(static player => player.Profile!.CharacterKey).Distinct())}");
        for (var round = 0; round < 3; round++)
        {
            var ticks = new double[Seconds * GameConstants.TicksPerSecond];
            var shots = 0;
            var garbage = new List<long>();
            for (var tick = 0; tick < ticks.Length; tick++)
            {
                // Healing before each tick keeps damage from adding up over the round, so that the
                // number of shooters stays up.
                foreach (var player in players)
                    player.GetComponent<HealthController>()!.HealPercent(100, ChangeHealthOrigin.HealConsumable, force: true);

                var shotsBefore = shots;
                // Read before the inputs are added, so the garbage includes that of Fire, while
                // the time covers the frame alone. Only allocations of this thread count.
                var before = GC.GetAllocatedBytesForCurrentThread();
                foreach (var player in players)
                    shots += Fire(player, tick);

                ticks[tick] = match.MeasuredFrame();
                if (shots > shotsBefore)
                    garbage.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            }

            // The percentiles below are read by index and need sorted values: of 200 entries,
            // number 100 is the median and number 180 the ninth decile.
            Array.Sort(ticks);
            garbage.Sort();
            Console.WriteLine(
                $"{ticks.Average():0.000} ms a tick, {ticks[ticks.Length * 99 / 100]:0.0} ms in 99 of 100, {ticks[ticks.Length * 999 / 1000]:0.0} ms in 999 of 1,000, {shots / (double)Seconds:0} shots a second; "
                + $"garbage of a tick with shots: {garbage[garbage.Count / 2]} bytes in half of them, {garbage[garbage.Count * 9 / 10]} in nine of ten, {garbage.Average():0} on average");
        }
    }

    private static void Arm(PlayerController player, Vector3 place)
    {
        // With the bot off, only the inputs from Fire make the player shoot.
        player.GetComponent<PlayerBotController>()!.Enabled = false;
        player.GetComponent<MovementController>()!.SyncWarp(place);
        var inventory = player.GetComponent<GameInventoryController>()!;
        foreach (var slot in Slots)
            inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(SkillRarity.Epic)!, out _);
    }

    /// <summary>Uses everything that is ready, and returns the number of uses.</summary>
    private static int Fire(PlayerController player, int tick)
    {
        var inventory = player.GetComponent<GameInventoryController>()!;
        // The aim turns by 0.1 radians a tick, a full circle in about 63 ticks; the id gives each
        // player a different angle.
        var (sin, cos) = MathF.SinCos(tick * 0.1f + player.NetId);
        var shots = 0;
        foreach (var slot in Slots)
        {
            if (!inventory.CanUseSkill(slot))
                continue;

            // The input goes straight to the player's controller and waits there for the frame
            // that follows.
            player.GetComponent<GameInputController>()!.AddInput(
                new ShootGameInput(slot, GameCore.Tick, 0, new Vector2(cos, sin) * 0.7f), sendToServer: false, serverValidation: false);
            shots++;
        }

        return shots;
    }
}
