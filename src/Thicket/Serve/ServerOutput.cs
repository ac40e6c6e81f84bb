using Game.Match.Hosting;
using Game.Platform.Device;
using Serilog;

namespace Thicket.Serve;

/// <summary>Chooses the format of a server's log by the settings.</summary>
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
