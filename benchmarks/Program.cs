/*
 * Chooses a benchmark by the command line and runs it. The arms are tried from top to bottom and
 * the first that fits wins, so an arm with a fixed second word must stand before one that accepts
 * any word there. Optional values are taken from the rest of the arguments and have defaults, and
 * a malformed number throws. Arguments that fit no arm go to BenchmarkDotNet. ReadConfig and
 * ReadOptions supply the settings for the benchmarks that run an account server.
 */
using System.Globalization;
using Backend.Hosting;
using Backend.Web;
using BenchmarkDotNet.Running;
using Benchmarks;
using Benchmarks.Account;
using Benchmarks.Foundation;
using Benchmarks.Games;
using Benchmarks.Match;
using Benchmarks.Presentation;
using Protos;
using Thicket;
using Thicket.Serve;

switch (args)
{
    case ["movement"]:
        MovementPlay.Run();
        break;
    case ["close"]:
        CloseQuarters.Run();
        break;
    case ["tick"]:
        ServerTick.Run();
        break;
    case ["abilities"]:
        AbilityTick.Run();
        break;
    case ["firing"]:
        FiringTick.Run();
        break;
    case ["load"]:
        ArenaLoad.Run();
        break;
    // The number of loads must come before "window": after the mode, "5 window" means five loads
    // with drawing. Without a number there are three loads.
    case ["load", var mode, .. var times]:
        ClientLoad.Run(mode, times is [var loads, ..] ? int.Parse(loads, CultureInfo.InvariantCulture) : 3, isDrawn: times is [_, "window"]);
        break;
    case ["room"]:
        Room.Run();
        break;
    // The remaining words are passed on unparsed, for Rooms to interpret.
    case ["rooms", var rooms, var minutes, .. var others]:
        Rooms.Run(int.Parse(rooms, CultureInfo.InvariantCulture), double.Parse(minutes, CultureInfo.InvariantCulture), others);
        break;
    case ["full", var matches, var minutes]:
        FullMachine.Run(int.Parse(matches, CultureInfo.InvariantCulture), double.Parse(minutes, CultureInfo.InvariantCulture));
        break;
    case ["traffic", .. var mode]:
        Traffic.Run(mode.FirstOrDefault() ?? "solo");
        break;
    case ["ring"]:
        RingBenchmarks.Measure();
        break;
    case ["calls"]:
        ArenaFrameBenchmark.Count();
        break;
    case ["arena"]:
        LargeArena.Run();
        break;
    case ["chest"]:
        FirstChest.Run();
        break;
    case ["screens", .. var part]:
        ScreenOpenings.Run(part.FirstOrDefault() ?? "");
        break;
    case ["pages"]:
        PageOpenings.Run();
        break;
    case ["map"]:
        SagaMapTravel.Run();
        break;
    case ["profiler"]:
        ProfilerCost.Run();
        break;
    case ["hud"]:
        HudFrame.Run();
        break;
    // Plays 50 matches unless a number is given. Pictures are drawn only if exactly two values
    // follow and the second is "window", as in "memory 10 window".
    case ["memory", .. var matches]:
        MenuMemory.Run(matches is [var played, ..] ? int.Parse(played, CultureInfo.InvariantCulture) : 50, isDrawn: matches is [_, "window"]);
        break;
    // Returns directly, so that the exit code is 1 if the game is not built.
    case ["start"]:
        return StartTime.Run();
    case ["account"]:
        await AccountLoad.Run(ReadConfig(), players: 500);
        break;
    // The guard leaves words that are not numbers to the arms below. Without it, "account crash"
    // would end here instead of at its own arm.
    case ["account", var players] when int.TryParse(players, out var accounts):
        await AccountLoad.Run(ReadConfig(), accounts);
        break;
    case ["account", "load", var folder]:
        await AccountLoad.Serve(folder, ReadConfig());
        break;
    // The place counts only if exactly two values follow, as in "account crash 20 somewhere";
    // otherwise it is null. The number of kills defaults to 100.
    case ["account", "crash", .. var deaths]:
        await AccountCrash.Run(deaths is [var kills, ..] ? int.Parse(kills, CultureInfo.InvariantCulture) : 100, deaths is [_, var place] ? place : null);
        break;
    case ["account", "serve", var folder]:
        await AccountCrash.Serve(folder, ReadConfig());
        break;
    case ["chat"]:
        await ChatLoad.Run();
        break;
    case ["attacks", "serve", var folder]:
        await Attacks.Serve(folder, ReadOptions());
        break;
    case ["attacks", "by", var attack, var port, var chatPort]:
        await Villain.Run(attack, int.Parse(port, CultureInfo.InvariantCulture), int.Parse(chatPort, CultureInfo.InvariantCulture));
        break;
    // Fits anything that begins with "attacks", so "serve" and "by" must be handled above. The two
    // benchmarks run one after the other, each with newly read options.
    case ["attacks", .. var part]:
        await Attacks.Run(part.FirstOrDefault() ?? "", ReadOptions());
        await CrowdAttacks.Run(part.FirstOrDefault() ?? "", ReadOptions());
        break;
    // Without counts, crowds of 1, 10, 300 and 3,000 are used.
    case ["waiting", .. var counts]:
        await WaitingCrowd.Run(ReadOptions(), counts.Length == 0 ? [1, 10, 300, 3000] : [.. counts.Select(static count => int.Parse(count, CultureInfo.InvariantCulture))]);
        break;
    case ["sidebars"]:
        await SideBars.Run(ReadOptions());
        break;
    case ["sidebars", "serve", var folder]:
        await SideBars.Serve(folder, ReadOptions());
        break;
    // Only a single value is taken as the number of days: "economy 60" runs 60 days, but with two
    // values the default of 30 applies.
    case ["economy", .. var days]:
        await Economy.Run(ReadOptions(), days is [var number] ? int.Parse(number, CultureInfo.InvariantCulture) : 30);
        break;
    case ["games", "serve", var folder, var port]:
        await GameCrash.Serve(folder, int.Parse(port, CultureInfo.InvariantCulture), ReadOptions());
        break;
    case ["games", "play", var game, var folder, var port, var manner]:
        GameCrash.Live(game, folder, int.Parse(port, CultureInfo.InvariantCulture), manner);
        break;
    // Takes any second word as the name of a game, so the arms for "serve" and "play" have to come
    // first.
    case ["games", var game, .. var deaths]:
        await GameCrash.Run(game, deaths is [var most] ? int.Parse(most, CultureInfo.InvariantCulture) : 100, ReadOptions());
        break;
    case ["falls", var matches]:
        Falls.Run(int.Parse(matches, CultureInfo.InvariantCulture));
        break;
    // Three words share this arm and differ only in the manner. The discard in the inner switch
    // can only mean "bystander", because the pattern admits no other word. Further values are
    // parsed as trophies and may be absent.
    case ["rivals" or "careful" or "bystander", var count, var mode, .. var standings]:
        Rivals.Run(int.Parse(count, CultureInfo.InvariantCulture), mode, args[0] switch { "rivals" => Manner.Eager, "careful" => Manner.Careful, _ => Manner.Peaceful }, [.. standings.Select(static trophies => int.Parse(trophies, CultureInfo.InvariantCulture))]);
        break;
    case ["duels"]:
        Duels.Run();
        break;
    case ["walls", var rounds]:
        Walls.Run(int.Parse(rounds, CultureInfo.InvariantCulture));
        break;
    case ["controls", .. var part]:
        Controls.Run(part.FirstOrDefault() ?? "");
        break;
    // An existing file is replayed. Anything else falls to the next arm, which reads its values as
    // numbers, with 1 and 10 as defaults.
    case ["monkey", var file] when File.Exists(file):
        Monkey.Replay(file);
        break;
    case ["monkey", .. var rest]:
        Monkey.Run(int.Parse(rest.ElementAtOrDefault(0) ?? "1", CultureInfo.InvariantCulture), double.Parse(rest.ElementAtOrDefault(1) ?? "10", CultureInfo.InvariantCulture));
        break;
    // Peaceful only if "bystander" is the single word after the count.
    case ["lessons", var count, .. var manner]:
        Lessons.Run(int.Parse(count, CultureInfo.InvariantCulture), isPeaceful: manner is ["bystander"]);
        break;
    case ["newcomer", var count, .. var mode]:
        Meetings.RunAsNewcomer(int.Parse(count, CultureInfo.InvariantCulture), mode.FirstOrDefault() ?? "");
        break;
    case ["meetings", var count, var mode, .. var standings]:
        Meetings.Run(int.Parse(count, CultureInfo.InvariantCulture), mode, [.. standings.Select(static trophies => int.Parse(trophies, CultureInfo.InvariantCulture))]);
        break;
    case ["course", var count, var mode, .. var standings]:
        Course.Run(int.Parse(count, CultureInfo.InvariantCulture), mode, [.. standings.Select(static trophies => int.Parse(trophies, CultureInfo.InvariantCulture))]);
        break;
    case ["loudness", var count, .. var modes]:
        MatchLoudness.Run(int.Parse(count, CultureInfo.InvariantCulture), modes);
        break;
    // The number defaults to 0, and the last value is null if it is absent.
    case ["texts", var mode, .. var rest]:
        MatchTexts.Run(mode, int.Parse(rest.ElementAtOrDefault(0) ?? "0", CultureInfo.InvariantCulture), rest.ElementAtOrDefault(1));
        break;
    case ["balance", var count, .. var options]:
        Balance.Run(int.Parse(count, CultureInfo.InvariantCulture), options);
        break;
    // The result becomes the exit code of the program, unlike that of the arms that break and end
    // with 0.
    case ["matches", var count, .. var mode]:
        return WholeMatches.Run(int.Parse(count, CultureInfo.InvariantCulture), mode.FirstOrDefault());
    // Also reached without arguments. All arguments are passed on unchanged, so the options of
    // BenchmarkDotNet, such as --filter, work here.
    default:
        BenchmarkSwitcher.FromAssembly(typeof(ServerTick).Assembly).Run(args);
        break;
}

return 0;

// Builds the complete options and keeps only their configuration, so it costs as much as
// ReadOptions.
static ConfigGameInfo ReadConfig() => ReadOptions().Config;

static AccountServerOptions ReadOptions()
{
    // Created for its runtime, which the next line needs as the current one, and disposed when the
    // method returns.
    using var program = new MatchProgram(isHeadless: true, RoleOptions.Read([], hasHost: false)!);
    // Kept in a local, so that the delegate below does not depend on which runtime is current when
    // a file is requested.
    var content = Runtime.Current.Get<AssetDatabase>().Main;
    // File names are relative to the web folder of the content: "a.html" is read from
    // "web/a.html".
    return new AccountServerOptions(LocalMetagame.Config) { Offers = LocalMetagame.Offers, Plans = [.. LocalMetagame.Plans.Values], Files = new EditedFiles("none", name => content.ReadFile($"web/{name}")) };
}
