using Game.Account.Matches;

namespace Backend.Rooms;

/// <summary>Keeps some free rooms waiting, spreads match servers over the machines that have joined, and replaces those that end.</summary>
/// <remarks>It stores nothing: after a restart, machines and servers tell it again what there is. Any thread may call.</remarks>
/// <param name="freeRooms">So many wait at any time.</param>
/// <param name="warn">Writes to a log: a sentence with a place in it, and what belongs there.</param>
public sealed class RoomScheduler(int freeRooms, TimeProvider clock, Action<string, object>? warn = null)
{
    /// <summary>Everybody has joined by then, so that the first rooms do not all come to one machine.</summary>
    private static readonly TimeSpan Gathering = TimeSpan.FromSeconds(2);

    /// <summary>Rooms that many matches have left behind are there for the next ones for a while.</summary>
    private static readonly TimeSpan LongestSurplus = TimeSpan.FromMinutes(1);

    private static readonly TimeSpan PauseBetweenComplaints = TimeSpan.FromMinutes(10);

    private readonly Lock _lock = new();
    private readonly DateTimeOffset _start = clock.GetUtcNow();
    private readonly Dictionary<string, ScheduledMachine> _machines = [];
    private readonly Dictionary<string, ScheduledRoom> _rooms = [];
    private readonly Queue<TaskCompletionSource<RoomPlace>> _waiting = [];
    private DateTimeOffset _nextComplaint;

    private DateTimeOffset Now => clock.GetUtcNow();

    /// <summary>All rooms, for whoever watches over them.</summary>
    public IReadOnlyList<RoomView> Rooms
    {
        get
        {
            lock (_lock)
                return [.. _rooms.Values.OrderBy(static room => room.Machine).ThenBy(static room => room.Address).Select(room => new RoomView(room.Id, room.Machine, room.Address, room.Status, (int)(Now - room.Since).TotalSeconds, room.Metadata))];
        }
    }

    /// <summary>All machines, for whoever watches over them.</summary>
    public IReadOnlyList<MachineView> Machines
    {
        get
        {
            lock (_lock)
                return [.. _machines.Values.OrderBy(static machine => machine.Name).Select(machine => new MachineView(machine.Name, machine.IsThere(Now), machine.IsLeaving, CountRooms(machine), machine.Capacity))];
        }
    }

    /// <summary>Takes in what a match server says of its room.</summary>
    public RoomOrders Hear(string id, RoomReport report)
    {
        lock (_lock)
        {
            if (!_rooms.TryGetValue(id, out var room))
                _rooms.Add(id, room = new ScheduledRoom(id, report.Machine, Now));

            room.Hear(report, Now);
            if (room.Status == RoomStatus.Ready)
            {
                _machines.GetValueOrDefault(room.Machine)?.Succeed();
                Serve();
            }
            else if (room.Status == RoomStatus.Terminated && !room.IsWatched)
            {
                _rooms.Remove(id);
            }

            Balance();
            return new RoomOrders(room.MustEnd);
        }
    }

    /// <summary>Takes in what a machine says, and tells it what to do.</summary>
    /// <returns>None for a second program that speaks for the same machine.</returns>
    public MachineOrders? Hear(string name, MachineReport report)
    {
        lock (_lock)
        {
            if (!_machines.TryGetValue(name, out var machine))
                _machines.Add(name, machine = new ScheduledMachine(name));

            if (!machine.TryHear(report, Now))
                return null;

            foreach (var id in report.Ended)
            {
                if (_rooms.Remove(id, out var room) && !room.WasReady)
                    machine.Fail(Now);
            }

            foreach (var id in report.Running)
            {
                if (!_rooms.TryGetValue(id, out var room))
                    _rooms.Add(id, room = new ScheduledRoom(id, name, Now));

                room.IsRunning = room.IsWatched = true;
            }

            Balance();
            var lost = _rooms.Values.Where(room => room.Machine == name && room.IsLost(Now)).Select(static room => room.Id).ToArray();
            foreach (var id in lost.Except(report.Running))
                _rooms.Remove(id);

            return new MachineOrders([.. _rooms.Values.Where(room => room.Machine == name && !room.IsRunning).Select(static room => room.Id)], [.. lost.Intersect(report.Running)], CountRooms(machine));
        }
    }

    /// <summary>Gives somebody a room of his own: one that waits, or the next one that is ready.</summary>
    public async Task<RoomPlace> Take(CancellationToken cancellation)
    {
        var place = new TaskCompletionSource<RoomPlace>(TaskCreationOptions.RunContinuationsAsynchronously);
        await using var registration = cancellation.Register(() => place.TrySetCanceled(cancellation)).ConfigureAwait(false);
        lock (_lock)
        {
            _waiting.Enqueue(place);
            Serve();
            Balance();
        }

        return await place.Task.ConfigureAwait(false);
    }

    /// <summary>Lets a match server go after its match; false when there is none of that name.</summary>
    public bool End(string id)
    {
        lock (_lock)
        {
            if (!_rooms.TryGetValue(id, out var room))
                return false;

            room.MustEnd = true;
            Balance();
            return true;
        }
    }

    private void Serve()
    {
        while (_waiting.TryPeek(out var place))
        {
            var free = _rooms.Values.Where(room => room.Status == RoomStatus.Ready && IsFree(room)).MinBy(room => GetLoad(room.Machine));
            if (!place.Task.IsCompleted && free == null)
                return;

            _waiting.Dequeue();
            if (free != null && place.TrySetResult(free.Place))
                free.Take(Now);
        }
    }

    private void Balance()
    {
        foreach (var room in _rooms.Values.Where(room => _machines.GetValueOrDefault(room.Machine) is { IsLeaving: true }))
            room.MustEnd = true;

        foreach (var room in _rooms.Values.Where(IsGone).ToArray())
            _rooms.Remove(room.Id);

        foreach (var machine in _machines.Values.Where(machine => !machine.IsLeaving && machine.IsThere(Now) == machine.IsMissed))
        {
            machine.IsMissed = !machine.IsMissed;
            warn?.Invoke(machine.IsMissed ? "The machine {machine} is silent, and others take its place" : "The machine {machine} is there again", machine.Name);
        }

        if (Now - _start < Gathering)
            return;

        var wanted = freeRooms + _waiting.Count(static place => !place.Task.IsCompleted);
        var missing = wanted - _rooms.Values.Count(IsFree);
        for (; missing > 0 && FindMachine() is { } machine; missing--)
            Start(machine);

        // One that has joined later takes over from where most wait: a room too many ends there after a while.
        if (missing == 0 && FindMachine() is { } emptiest && _machines.Values.Any(machine => CountFree(machine) > CountFree(emptiest) + 1 && GetLoad(machine.Name) > GetLoad(emptiest.Name)))
            Start(emptiest);

        if (missing > 0 && Now >= _nextComplaint && _machines.Values.Where(machine => machine.TakesRooms(Now)).ToArray() is { Length: > 0 } machines && machines.All(machine => CountRooms(machine) >= machine.Capacity))
        {
            _nextComplaint = Now + PauseBetweenComplaints;
            warn?.Invoke("All machines are full, with {rooms} match servers", _rooms.Count);
        }

        // One that starts may never get ready, and is no reason to let a good one go.
        var ready = _rooms.Values.Where(room => room.Status == RoomStatus.Ready && IsFree(room)).ToArray();
        foreach (var room in ready.Where(room => Now - room.Since > LongestSurplus).OrderByDescending(room => GetLoad(room.Machine)).Take(ready.Length - wanted))
            room.MustEnd = true;
    }

    private void Start(ScheduledMachine machine)
    {
        var id = Guid.NewGuid().ToString("N")[..12];
        _rooms.Add(id, new ScheduledRoom(id, machine.Name, Now));
    }

    /// <summary>Nobody will hear of the room again. While its machine is there, that machine knows better.</summary>
    private bool IsGone(ScheduledRoom room)
    {
        var isMachineThere = _machines.GetValueOrDefault(room.Machine)?.IsThere(Now) == true;
        return room.IsRunning ? room.IsLost(Now) && !isMachineThere : room.MustEnd || !isMachineThere;
    }

    /// <remarks>The rooms of a machine that says nothing any more may be gone with it. Who has started a server by hand has no machine here.</remarks>
    private bool IsFree(ScheduledRoom room) => room.IsFree(Now) && _machines.GetValueOrDefault(room.Machine)?.IsThere(Now) != false;

    private ScheduledMachine? FindMachine() =>
        _machines.Values.Where(machine => machine.TakesRooms(Now) && CountRooms(machine) < machine.Capacity).MinBy(machine => GetLoad(machine.Name));

    private int CountRooms(ScheduledMachine machine) => _rooms.Values.Count(room => room.Machine == machine.Name);

    private int CountFree(ScheduledMachine machine) => _rooms.Values.Count(room => room.Machine == machine.Name && IsFree(room));

    private double GetLoad(string name) => _machines.TryGetValue(name, out var machine) ? CountRooms(machine) / (double)Math.Max(machine.Capacity, 1) : 0;
}

/// <summary>A room as those see it who watch over the cluster.</summary>
/// <param name="Seconds">For so long it has been as far as it is.</param>
public sealed record RoomView(string Id, string Machine, string Address, RoomStatus Status, int Seconds, RoomMetadata Metadata);

/// <summary>A machine as those see it who watch over the cluster.</summary>
public sealed record MachineView(string Name, bool IsThere, bool IsLeaving, int Rooms, int Capacity);
