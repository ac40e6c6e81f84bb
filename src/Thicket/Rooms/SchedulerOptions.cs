namespace Thicket.Rooms;

/// <summary>The options of a room scheduler, or of a machine that joins one, from the command line.</summary>
/// <param name="Host">The machine whose scheduler this one joins. Empty if the scheduler is here.</param>
/// <param name="Port">The port of the scheduler.</param>
/// <param name="FreeRooms">The number of match servers that wait for players.</param>
/// <param name="Capacity">The largest number of match servers on this machine.</param>
internal sealed record SchedulerOptions(string Host, ushort Port, int FreeRooms, int Capacity)
{
    private const ushort StandardPort = 7780;

    public string Url => $"http://{(Host.Length == 0 ? "127.0.0.1" : Host.Contains(':') ? $"[{Host}]" : Host)}:{Port}";

    /// <summary>Reads the options behind the role. Returns none if one is invalid.</summary>
    public static SchedulerOptions? Read(ReadOnlySpan<string> arguments)
    {
        var options = new SchedulerOptions("", StandardPort, FreeRooms: 4, RoomMachine.DefaultCapacity);
        if (arguments is ["join", var host, .. var others])
        {
            if (Uri.CheckHostName(host) == UriHostNameType.Unknown)
                return null;

            options = options with { Host = host };
            arguments = others;
        }

        while (arguments is [var name, var value, .. var rest])
        {
            if (!ushort.TryParse(value, out var number) || options.With(name, number) is not { } changed)
                return null;

            options = changed;
            arguments = rest;
        }

        return arguments.IsEmpty ? options : null;
    }

    private SchedulerOptions? With(string name, ushort value) => name switch
    {
        "--port" when value > 0 => this with { Port = value },
        "--free" => this with { FreeRooms = value },
        "--rooms" => this with { Capacity = value },
        _ => null,
    };
}
