using Backend.Rooms;
using Game.Account.Matches;

namespace Backend.Tests.Rooms;

/// <summary>A simulated machine that obeys the scheduler. Its match servers are ready as soon as they have started.</summary>
internal sealed class TestMachine(string name, int capacity = 10)
{
    private readonly List<string> _ended = [];

    /// <summary>The running match servers with the state of their rooms.</summary>
    public Dictionary<string, RoomStatus> Rooms { get; } = [];

    public List<string> Killed { get; } = [];

    public bool IsLeaving { get; set; }

    /// <summary>Match servers on this machine end right after their start.</summary>
    public bool IsBroken { get; set; }

    /// <summary>The ids of match servers that run but do not respond.</summary>
    public HashSet<string> Hanging { get; } = [];

    public int Starts { get; private set; }

    public void Kill(string id)
    {
        Rooms.Remove(id);
        _ended.Add(id);
    }

    public void Speak(RoomScheduler scheduler)
    {
        var orders = scheduler.Hear(name, new MachineReport(capacity, [.. Rooms.Keys], [.. _ended], IsLeaving))!;
        _ended.Clear();
        foreach (var id in orders.Kill)
        {
            Killed.Add(id);
            Kill(id);
        }

        foreach (var id in orders.Start)
        {
            Starts++;
            if (IsBroken)
                _ended.Add(id);
            else
                Rooms.Add(id, RoomStatus.Ready);
        }

        foreach (var (id, phase) in Rooms.ToArray())
        {
            if (Hanging.Contains(id))
                continue;

            var answer = scheduler.Hear(id, new RoomReport(phase, name, $"{name}:7788", 5, new RoomMetadata("na", $"match of {id}")));
            if (answer.MustEnd && phase == RoomStatus.Ready)
                Kill(id);
        }
    }
}
