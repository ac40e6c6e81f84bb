using System.Text.Json;
using System.Text.Json.Serialization;
using Game.Account.Matches;

namespace Backend.Rooms;

/// <summary>What a match server wants to have known of its room.</summary>
public sealed record RoomMetadata(string Region, string MatchId)
{
    public override string ToString() => JsonSerializer.Serialize(this, SchedulerJson.Options);
}

/// <summary>What a match server says of its room, at each change and from time to time.</summary>
/// <param name="Machine">Where it runs.</param>
/// <param name="Address">Where players reach it; without a host, it is the one that this report comes from.</param>
/// <param name="PingInterval">Seconds after which it speaks again at the latest.</param>
public sealed record RoomReport(RoomStatus Status, string Machine, string Address, int PingInterval, RoomMetadata Metadata);

/// <param name="MustEnd">The server takes no further match, and ends after this one.</param>
public sealed record RoomOrders(bool MustEnd);

/// <summary>A room for whoever asked for one.</summary>
public sealed record RoomPlace(string Id, string Machine, string Address, RoomMetadata Metadata);

/// <summary>What a machine says that starts match servers.</summary>
/// <param name="Capacity">How many it can hold.</param>
/// <param name="Running">Those that it has started and that still run.</param>
/// <param name="Ended">Those that have ended since it was last heard.</param>
/// <param name="IsLeaving">It takes no more, and goes when the last has ended.</param>
/// <param name="Program">Tells one program from another that speaks for a machine of the same name.</param>
public sealed record MachineReport(int Capacity, string[] Running, string[] Ended, bool IsLeaving, string Program = "");

/// <summary>What a machine has to do.</summary>
/// <param name="Start">The match servers to start.</param>
/// <param name="Kill">Those that hang.</param>
/// <param name="Rooms">So many match servers run there, also those that an earlier program has started.</param>
public sealed record MachineOrders(string[] Start, string[] Kill, int Rooms);

/// <summary>How the scheduler and those who talk to it write.</summary>
internal static class SchedulerJson
{
    public static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        Converters = { new JsonStringEnumConverter() },
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };
}
