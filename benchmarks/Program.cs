using BenchmarkDotNet.Running;
using Benchmarks.Match;

switch (args)
{
    case ["movement"]:
        MovementPlay.Run();
        break;
    case ["tick"]:
        ServerTick.Run();
        break;
    default:
        BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
        break;
}
