/*
 * Samples the bots of a running match about once a second and keeps a short history of each. Write
 * is meant to be called often with the match's time and decides itself whether a sample is due;
 * Print then hands the histories to the test's output. Bots that leave the game get no new lines
 * but keep their old ones, so their last state can still be printed.
 */
using System.Numerics;
using Game.Match.Bots;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Tests.Flow;

/// <summary>Keeps a log of each bot's last seconds, for the output of a failed test.</summary>
internal sealed class BotDiary
{
    private const int LinesOfEach = 12;
    private const int MostBots = 6;
    private const double SecondsBetweenLines = 1;

    private readonly Dictionary<PlayerBotController, Queue<string>> _lines = [];
    private double _nextLine;

    /// <param name="seconds">The match's time in seconds.</param>
    public void Write(double seconds)
    {
        // The time is advanced only after these checks, so calls before the referee exists do not
        // use up a sample. A sample at 3.4 s makes the next one due at 4.4 s.
        if (seconds < _nextLine || !GameCore.Enabled || !GameCore.MatchReferee.Exists())
            return;

        _nextLine = seconds + SecondsBetweenLines;
        foreach (var player in GameCore.MatchReferee.PlayersCollection.BotsInGame)
        {
            // Skips objects without a bot controller and bots that neither walk nor scan. A bot
            // with just one of the two switched off is kept, and so is one without a profile.
            if (player.GetComponent<PlayerBotController>() is not { BotProfile: not { DisableWalk: true, DisableScan: true } } bot)
                continue;

            if (!_lines.TryGetValue(bot, out var lines))
                _lines[bot] = lines = new Queue<string>(LinesOfEach);

            // Drops the oldest line before adding one, so the queue stays at twelve lines and
            // covers roughly the last twelve seconds.
            if (lines.Count == LinesOfEach)
                lines.Dequeue();

            // The time is padded to six characters because Print compares these lines as text.
            lines.Enqueue($"{seconds,6:0} s  {Describe(bot)}");
        }
    }

    /// <summary>Passes the logs of the bots that lived longest to the test runner, which prints them if the test fails.</summary>
    public void Print()
    {
        // The last lines sort by time thanks to the padding: "    95" comes before "   120", as a
        // space sorts before a digit. No queue is empty here, since Write fills each one as soon
        // as it creates it.
        foreach (var (bot, lines) in _lines.OrderByDescending(static bot => bot.Value.Last(), StringComparer.Ordinal).Take(MostBots))
            TestContext.Current.TestOutputHelper?.WriteLine($"{bot.Name}\n{string.Join('\n', lines)}");
    }

    private static string Describe(PlayerBotController bot)
    {
        var (memory, place) = (bot.Memory, bot.Transform.Position);
        var text = $"at {place.X:0.0} {place.Z:0.0}, {bot.Health.CurrentHealth} health, {bot.Inventory.GetWeaponsCount()} weapons";
        if (memory.Target is var target && target.Exists())
            text += $", fights {target.Name} {Vector3.Distance(place, target.Transform.Position):0.0} away";

        if (bot.HelpingTeamMember is var friend && friend.Exists())
            text += $", helps {friend.Name}";

        foreach (var item in (ReadOnlySpan<DroppableController?>)[memory.DesiredWeapon, memory.DesiredPotion, memory.DesiredConsumable])
            text += item.Exists() ? $", wants {item.Name}" : "";

        return memory.DesiredLocation is { } goal ? $"{text}, heads for {goal.X:0.0} {goal.Z:0.0}" : text;
    }
}
