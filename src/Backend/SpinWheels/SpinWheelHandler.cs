using System.Globalization;
using Backend.Hosting;
using Backend.Web;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Connection;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.SpinWheels;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.SpinWheels;

/// <inheritdoc cref="ISpinWheels"/>
/// <remarks>Players get a free ticket at each reset time. Spinning a free wheel gives a ticket for the premium wheel of the same group.</remarks>
internal sealed class SpinWheelHandler(Visit visit) : ISpinWheels, IHttpHandler
{
    private const int LongestTraceId = 64;

    /// <summary>The tickets for a premium wheel that a player can save up. Free tickets have to be used before the next one comes.</summary>
    private const int MostPremiumTickets = 30;

    /// <summary>The live-ops services write field names as in the protocol files.</summary>
    private static readonly JsonFormatter Formatter = new(JsonFormatter.Settings.Default.WithPreserveProtoFieldNames(true));

    private static readonly RateLimit Downloads = new(60, 60);
    private static readonly RateLimit Events = new(60, 60);

    private PlayerAccount Account => visit.Account;

    private Section<SpinWheelsRecord> Record => Account.Get<SpinWheelsRecord>();

    private IReadOnlyList<PlannedWheels> Groups => Account.IsSpinWheelEnabled ? visit.Shared<SpinWheelBook>().Read() : [];

    /// <summary>Serves the player's wheels.</summary>
    [HttpRoute("GET", "/api/v1/games/", Purpose = PlayerPass.LiveOps)]
    public async Task<HttpAnswer> Tell(HttpCall call)
    {
        if (call.Rest.Split('/') is not [_, "player", var playerId, "wheels"] || playerId != visit.Player.Id)
            return HttpAnswer.Refuse(404);

        visit.Limit("wheels", Downloads);

        // Only wheels that players open by hand get free tickets. Otherwise a modified client could spin a triggered wheel.
        foreach (var group in Groups.Where(static group => group.Wheels.Manual))
            HandOutFreeTicket(group);

        return HttpAnswer.Of(Formatter.Format(new GroupedWheelsResponse { GroupedWheels = { Groups.Select(Describe) } }), HttpAnswer.Json);
    }

    /// <summary>Receives an event from the client, and tells it which wheels the event triggers.</summary>
    [HttpRoute("POST", "/api/v1/events", Purpose = PlayerPass.LiveOps)]
    public async Task<HttpAnswer> Evaluate(HttpCall call)
    {
        visit.Limit("triggers", Events);
        var evaluated = call.Read<EvaluateEvent>();
        foreach (var group in Groups)
        {
            if (group.Wheels is { Manual: false, Trigger: { } trigger } && trigger.TriggerEvents.Contains(evaluated.EventName))
                visit.Send(ISpinWheels.Triggered, new MetagamePush { ContentId = group.Wheels.Id, Type = 1, TraceId = evaluated.TraceId });
        }

        return HttpAnswer.Of("{}", HttpAnswer.Json);
    }

    public async Task<LiveopsSpinWheelAnswer> SpinWheel(LiveopsSpinWheelArgs args)
    {
        var record = Record.Data;
        if (args.TraceID.Length is 0 or > LongestTraceId)
            throw new RequestException(QuenzaCodes.BadRequest, "The spin has no proper trace id.");

        // A retry: the client did not receive the first answer.
        if (record.LastTraceId == args.TraceID)
            return record.LastAnswer;

        var (groupId, wheelId) = (Text(args.GroupedWheelID), Text(args.WheelID));
        if (Groups.FirstOrDefault(group => group.Wheels.Id == groupId) is not { } group || group.Wheels.Wheels.FirstOrDefault(wheel => wheel.Id == wheelId) is not { } wheel)
            throw new RequestException(QuenzaCodes.NotFound, "There is no such wheel.");

        if (record.Tickets.FirstOrDefault(ticket => ticket.Id == args.TicketID && ticket.GroupId == groupId && ticket.WheelId == wheelId) is not { } ticket)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player has no such ticket.");

        record.Tickets.Remove(ticket);
        if (wheel.Type == WheelType.Free)
            HandOut(group, WheelType.Premium, MostPremiumTickets);

        var index = Draw(wheel);
        record.LastTraceId = args.TraceID;
        record.LastAnswer = new LiveopsSpinWheelAnswer
        {
            GroupedWheels = Sum(Describe(group)),
            DrawnIndex = index,
            DrawnWedge = wheel.Wedges[index],
            Reward = RandomRewards.Earn(Account, [SpinWheelRules.ToReward(wheel.Wedges[index].Reward)], visit.Now, visit.Random).First(),
        };
        Record.Touch();
        return record.LastAnswer;
    }

    private int Draw(WheelResponse wheel)
    {
        var left = visit.Random.NextInt64(wheel.Wedges.Sum(static wedge => (long)wedge.Weight));
        var index = 0;
        while (left >= wheel.Wedges[index].Weight)
            left -= wheel.Wedges[index++].Weight;

        return index;
    }

    private void HandOutFreeTicket(PlannedWheels group)
    {
        if (Record.Data.NextFreeTickets.TryGetValue(group.Wheels.Id, out var next) && visit.Now < next)
            return;

        ForgetOldGroups();
        HandOut(group, WheelType.Free, 1);
        Record.Data.NextFreeTickets[group.Wheels.Id] = Occurrence.At(visit.Now, group.FreeTicketHours)!.End;
        Record.Touch();
    }

    /// <summary>Removes the tickets of wheels that no longer exist. Wheels may change daily, and accounts must not grow with them.</summary>
    private void ForgetOldGroups()
    {
        var known = Groups.Select(static group => group.Wheels.Id).ToHashSet();
        foreach (var ticket in Record.Data.Tickets.Where(ticket => !known.Contains(ticket.GroupId)).ToArray())
            Record.Data.Tickets.Remove(ticket);

        foreach (var id in Record.Data.NextFreeTickets.Keys.Where(id => !known.Contains(id)).ToArray())
            Record.Data.NextFreeTickets.Remove(id);
    }

    /// <summary>Gives a ticket, unless the player already has as many for this wheel as it allows.</summary>
    private void HandOut(PlannedWheels group, WheelType type, int mostTickets)
    {
        if (group.Wheels.Wheels.LastOrDefault(wheel => wheel.Type == type) is { } wheel && FindTickets(group, wheel).Length < mostTickets)
            Record.Data.Tickets.Add(new WheelTicket { Id = Guid.NewGuid().ToString(), GroupId = group.Wheels.Id, WheelId = wheel.Id });
    }

    private string[] FindTickets(PlannedWheels group, WheelResponse wheel) =>
        [.. Record.Data.Tickets.Where(ticket => ticket.GroupId == group.Wheels.Id && ticket.WheelId == wheel.Id).Select(static ticket => ticket.Id)];

    /// <summary>The wheels for which the player has tickets; without any, the free wheel, which shows when the next ticket comes.</summary>
    private GroupedWheelResponse Describe(PlannedWheels group)
    {
        var told = group.Wheels.Clone();
        foreach (var wheel in told.Wheels)
            wheel.Tickets.Add(FindTickets(group, wheel));

        WheelResponse[] wheels = [.. told.Wheels.Where(static wheel => wheel.Tickets.Count > 0)];
        if (wheels.Length == 0)
            wheels = [.. told.Wheels.Where(static wheel => wheel.Type == WheelType.Free)];

        told.Wheels.Clear();
        told.Wheels.Add(wheels);
        if (Record.Data.NextFreeTickets.TryGetValue(told.Id, out var next))
            told.FreeTicketResetTime = Timestamp.FromDateTimeOffset(DateTimeOffset.FromUnixTimeSeconds(next));

        return told;
    }

    private static GroupedWheels Sum(GroupedWheelResponse told) => new()
    {
        Id = Number(told.Id),
        Name = told.Name,
        Description = told.Description,
        GameId = Number(told.GameId),
        SegmentId = Number(told.SegmentId),
        Active = told.Manual,
        Manual = told.Manual,
        Wheels = { told.Wheels.Select(static wheel => new Wheel { Id = Number(wheel.Id), Type = wheel.Type, Wedges = { wheel.Wedges }, Tickets = { wheel.Tickets } }) },
    };

    private static long Number(string id) => long.TryParse(id, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static string Text(long id) => id.ToString(CultureInfo.InvariantCulture);
}
