using Game.Match.Hosting;
using Game.Platform.Device;
using Serilog;

namespace Thicket.Serve;

/// <summary>Finds out from the settings how a server writes its log.</summary>
internal static class ServerOutput
{
    public static ILogger CreateLogger()
    {
        var defines = new ServerDefines();
        return defines.IsLogCollected
            ? CollectedLog.Create(defines, Runtime.Ambient == null ? "" : BuildInfo.AppVersion, Console.Out)
            : new LoggerConfiguration().WriteTo.Sink(new ConsoleLog()).CreateLogger();
    }
}
