using System.Globalization;
using LiteNetLib;

namespace Engine.Network;

/// <summary>Takes what the library has to say to the log, without its stack traces.</summary>
internal sealed class UdpLog : INetLogger
{
    public void WriteNet(NetLogLevel level, string text, params object[] arguments)
    {
        if (level is not (NetLogLevel.Warning or NetLogLevel.Error))
            return;

        var message = arguments.Length > 0 ? string.Format(CultureInfo.InvariantCulture, text, arguments) : text;
        Log.Warning(message.Split('\n')[0].TrimEnd());
    }
}
