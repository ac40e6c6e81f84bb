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
    case ["room"]:
        Room.Run();
        break;
    case ["arena"]:
        LargeArena.Run();
        break;
    default:
        BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
        break;
}
