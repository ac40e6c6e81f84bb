using System.Globalization;
using LiteNetLib;

namespace Engine.Network;

/// <summary>Writes warnings and errors of the network library to the log, without stack traces and only a few per minute.</summary>
internal sealed class UdpLog : INetLogger
{
    private readonly LogQuota _quota = new(linesAMinute: 10);

    public void WriteNet(NetLogLevel level, string text, params object[] arguments)
    {
        if (level is not (NetLogLevel.Warning or NetLogLevel.Error) || !_quota.Allows(Environment.TickCount64 / 1000.0))
            return;

        var message = arguments.Length > 0 ? string.Format(CultureInfo.InvariantCulture, text, arguments) : text;
        Log.Warning(message.Split('\n')[0].TrimEnd());
    }
}
