using Game.Account.Matches;

namespace Backend.Rooms;

/// <summary>Keeps a number of free rooms ready, distributes match servers over the machines, and replaces those that end.</summary>
/// <remarks>Stores nothing: after a restart, machines and match servers report their state again. Thread-safe.</remarks>
/// <param name="freeRooms">The number of free rooms to keep ready.</param>
/// <param name="warn">Writes to a log: a message template with one placeholder, and its value.</param>
public sealed class RoomScheduler(int freeRooms, TimeProvider clock, Action<string, object>? warn = null)
{
    /// <summary>Wait after the start for all machines to report, so that the first rooms do not all start on one machine.</summary>
    private static readonly TimeSpan Gathering = TimeSpan.FromSeconds(2);

    /// <summary>Surplus rooms, left free after many matches have ended, are kept this long for the next ones.</summary>
    private static readonly TimeSpan LongestSurplus = TimeSpan.FromMinutes(1);

    private static readonly TimeSpan PauseBetweenComplaints = TimeSpan.FromMinutes(10);

    private readonly Lock _lock = new();
    private readonly DateTimeOffset _start = clock.GetUtcNow();
    private readonly Dictionary<string, ScheduledMachine> _machines = [];
    private readonly Dictionary<string, ScheduledRoom> _rooms = [];
    private readonly Queue<TaskCompletionSource<RoomPlace>> _waiting = [];
    private DateTimeOffset _nextComplaint;

    private DateTimeOffset Now => clock.GetUtcNow();

    /// <summary>All rooms, for monitoring.</summary>
    public IReadOnlyList<RoomView> Rooms
    {
        get
        {
            lock (_lock)
                return [.. _rooms.Values.OrderBy(static room => room.Machine).ThenBy(static room => room.Address).Select(room => new RoomView(room.Id, room.Machine, room.Address, room.Status, (int)(Now - room.Since).TotalSeconds, room.Metadata))];
        }
    }

    /// <summary>All machines, for monitoring.</summary>
    public IReadOnlyList<MachineView> Machines
    {
        get
        {
            lock (_lock)
                return [.. _machines.Values.OrderBy(static machine => machine.Name).Select(machine => new MachineView(machine.Name, machine.IsThere(Now), machine.IsLeaving, CountRooms(machine), machine.Capacity))];
        }
    }

    /// <summary>Processes a match server's report about its room.</summary>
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

    /// <summary>Processes a machine's report and returns its orders.</summary>
    /// <returns>Null for a second program that reports for the same machine.</returns>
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

    /// <summary>Reserves a free room, or waits for the next one that is ready.</summary>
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

    /// <summary>Ends a match server after its present match; false if the id is unknown.</summary>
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

        // Moves free rooms to an emptier machine that joined later: the surplus room is ended after a while on the fuller machine.
        if (missing == 0 && FindMachine() is { } emptiest && _machines.Values.Any(machine => CountFree(machine) > CountFree(emptiest) + 1 && GetLoad(machine.Name) > GetLoad(emptiest.Name)))
            Start(emptiest);

        if (missing > 0 && Now >= _nextComplaint && _machines.Values.Where(machine => machine.TakesRooms(Now)).ToArray() is { Length: > 0 } machines && machines.All(machine => CountRooms(machine) >= machine.Capacity))
        {
            _nextComplaint = Now + PauseBetweenComplaints;
            warn?.Invoke("All machines are full, with {rooms} match servers", _rooms.Count);
        }

        // Count only rooms that are ready. A starting one may fail, and must not cause a ready one to end.
        var ready = _rooms.Values.Where(room => room.Status == RoomStatus.Ready && IsFree(room)).ToArray();
        foreach (var room in ready.Where(room => Now - room.Since > LongestSurplus).OrderByDescending(room => GetLoad(room.Machine)).Take(ready.Length - wanted))
            room.MustEnd = true;
    }

    private void Start(ScheduledMachine machine)
    {
        var id = Guid.NewGuid().ToString("N")[..12];
        _rooms.Add(id, new ScheduledRoom(id, machine.Name, Now));
    }

    /// <summary>True if the room has ended without a report. While its machine is reachable, the machine reports which rooms have ended.</summary>
    private bool IsGone(ScheduledRoom room)
    {
        var isMachineThere = _machines.GetValueOrDefault(room.Machine)?.IsThere(Now) == true;
        return room.IsRunning ? room.IsLost(Now) && !isMachineThere : room.MustEnd || !isMachineThere;
    }

    /// <remarks>False if the room's machine is silent, since its rooms may be gone
    /// too. Match servers started by hand belong to no known machine.</remarks>
    private bool IsFree(ScheduledRoom room) => room.IsFree(Now) && _machines.GetValueOrDefault(room.Machine)?.IsThere(Now) != false;

    private ScheduledMachine? FindMachine() =>
        _machines.Values.Where(machine => machine.TakesRooms(Now) && CountRooms(machine) < machine.Capacity).MinBy(machine => GetLoad(machine.Name));

    private int CountRooms(ScheduledMachine machine) => _rooms.Values.Count(room => room.Machine == machine.Name);

    private int CountFree(ScheduledMachine machine) => _rooms.Values.Count(room => room.Machine == machine.Name && IsFree(room));

    private double GetLoad(string name) => _machines.TryGetValue(name, out var machine) ? CountRooms(machine) / (double)Math.Max(machine.Capacity, 1) : 0;
}

/// <summary>A room as monitoring shows it.</summary>
/// <param name="Seconds">Time since its status last changed.</param>
public sealed record RoomView(string Id, string Machine, string Address, RoomStatus Status, int Seconds, RoomMetadata Metadata);

/// <summary>A machine as monitoring shows it.</summary>
public sealed record MachineView(string Name, bool IsThere, bool IsLeaving, int Rooms, int Capacity);
