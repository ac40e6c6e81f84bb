using BenchmarkDotNet.Running;
using Benchmarks.Match;
using Benchmarks.Presentation;

switch (args)
{
    case ["movement"]:
        MovementPlay.Run();
        break;
    case ["tick"]:
        ServerTick.Run();
        break;
    case ["arena"]:
        LargeArena.Run();
        break;
    case ["matches", var count, .. var mode]:
        WholeMatches.Run(int.Parse(count), mode.FirstOrDefault());
        break;
    default:
        BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
        break;
}
