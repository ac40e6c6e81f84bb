using System.Globalization;
using Protos;

namespace Game.LiveOps.Modules;

/// <summary>A group of prize wheels: a free one, followed by a premium one.</summary>
public sealed class GroupedWheelMetadata : IEquatable<GroupedWheelMetadata>
{
    public GroupedWheelMetadata(GroupedWheelResponse wheels)
    {
        (Id, Name, Description, GameId, SegmentId) = (wheels.Id, wheels.Name, wheels.Description, wheels.GameId, wheels.SegmentId);
        (IsPassive, Trigger, FreeTicketResetTime) = (wheels.Manual, wheels.Trigger, wheels.FreeTicketResetTime?.ToDateTimeOffset());
        Wheels = [.. wheels.Wheels.Select(wheel => new WheelMetadata(this, wheel.Id, wheel.Type, wheel.Wedges, wheel.Tickets) { Monetization = wheel.Price })];
    }

    /// <summary>Creates the group from the answer to a spin.</summary>
    public GroupedWheelMetadata(GroupedWheels wheels)
    {
        (Id, Name, Description, GameId, SegmentId) = (Text(wheels.Id), wheels.Name, wheels.Description, Text(wheels.GameId), Text(wheels.SegmentId));
        IsPassive = wheels.Active;
        Wheels = [.. wheels.Wheels.Select(wheel => new WheelMetadata(this, Text(wheel.Id), wheel.Type, wheel.Wedges, wheel.Tickets))];
    }

    public string Id { get; }
    public string Name { get; }
    public string Description { get; }
    public string GameId { get; }
    public string SegmentId { get; }

    /// <summary>True if the player opens the wheels from a menu; false if an event triggers them.</summary>
    public bool IsPassive { get; }

    public TriggerResponse? Trigger { get; }

    /// <summary>The time of the next free ticket; null if unknown.</summary>
    public DateTimeOffset? FreeTicketResetTime { get; private set; }

    public IReadOnlyList<WheelMetadata> Wheels { get; }

    public WheelMetadata? FreeWheel => Wheels.LastOrDefault(static wheel => wheel.Type == WheelType.Free);
    public WheelMetadata? PremiumWheel => Wheels.LastOrDefault(static wheel => wheel.Type == WheelType.Premium);

    internal GroupedWheelMetadata WithResetTime(DateTimeOffset? time)
    {
        FreeTicketResetTime ??= time;
        return this;
    }

    public bool Equals(GroupedWheelMetadata? other) => other?.Id == Id;

    public override bool Equals(object? obj) => Equals(obj as GroupedWheelMetadata);
    public override int GetHashCode() => Id.GetHashCode(StringComparison.Ordinal);

    private static string Text(long id) => id.ToString(CultureInfo.InvariantCulture);
}

/// <summary>A prize wheel and the player's tickets for it.</summary>
public sealed class WheelMetadata(GroupedWheelMetadata group, string id, WheelType type, IReadOnlyList<Wedge> wedges, IEnumerable<string> tickets)
{
    private readonly List<string> _tickets = [.. tickets];

    public GroupedWheelMetadata GroupedWheel => group;
    public string Id => id;
    public WheelType Type => type;
    public bool IsFree => type == WheelType.Free;

    /// <summary>The prizes in clockwise order.</summary>
    public IReadOnlyList<Wedge> Wedges => wedges;

    public IReadOnlyList<string> Tickets => _tickets;
    public MonetizationResponse? Monetization { get; init; }

    /// <summary>The ticket for the next spin; null if the player has none.</summary>
    public string? GetTicketToSpin() => _tickets.FirstOrDefault();

    public void ConsumeTicketToSpin(string ticket) => _tickets.Remove(ticket);

    public bool AddTicket(string? ticket)
    {
        if (string.IsNullOrEmpty(ticket))
            return false;

        _tickets.Add(ticket);
        return true;
    }
}
