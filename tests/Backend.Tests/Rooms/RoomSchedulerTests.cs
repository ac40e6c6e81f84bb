using Backend.Rooms;
using Game.Account.Matches;

namespace Backend.Tests.Rooms;

public sealed class RoomSchedulerTests
{
    private const int FreeRooms = 4;

    private readonly TestClock _clock = new();
    private readonly TestMachine _first = new("first");
    private readonly TestMachine _second = new("second");
    private RoomScheduler _scheduler;

    public RoomSchedulerTests()
    {
        _scheduler = new RoomScheduler(FreeRooms, _clock);
        Wait(5, _first, _second);
    }

    [Fact]
    public void Free_rooms_wait_on_all_machines_and_are_replaced()
    {
        Assert.Equal((2, 2), (_first.Rooms.Count, _second.Rooms.Count));

        var (played, killed) = (_first.Rooms.Keys.First(), _second.Rooms.Keys.First());
        _first.Rooms[played] = RoomStatus.Occupied;
        _second.Kill(killed);
        Wait(2, _first, _second);
        Assert.Equal((3, 2), (_first.Rooms.Count, _second.Rooms.Count));
        Assert.DoesNotContain(killed, _second.Rooms.Keys);
    }

    /// <summary>Machines rarely start in the same second.</summary>
    [Fact]
    public void A_machine_that_joins_later_takes_over_its_share_and_nobody_lacks_a_room_meanwhile()
    {
        _scheduler = new RoomScheduler(FreeRooms, _clock);
        var (early, late) = (new TestMachine("early"), new TestMachine("late"));
        Wait(30, early);
        Assert.Equal(FreeRooms, early.Rooms.Count);
        for (var i = 0; i < 300; i++)
        {
            Wait(1, early, late);
            Assert.InRange(early.Rooms.Count + late.Rooms.Count, FreeRooms, FreeRooms + 1);
        }

        Assert.Equal((2, 2), (early.Rooms.Count, late.Rooms.Count));
    }

    [Fact]
    public async Task Who_asks_gets_a_room_of_his_own_at_once_as_long_as_some_wait()
    {
        var places = await Task.WhenAll(Enumerable.Range(0, FreeRooms).Select(_ => _scheduler.Take(CancellationToken.None)));
        Assert.Equal(_first.Rooms.Keys.Concat(_second.Rooms.Keys).Order(), places.Select(static place => place.Id).Order());
        Assert.All(places, static place => Assert.Equal(($"{place.Machine}:7788", $"match of {place.Id}"), (place.Address, place.Metadata.MatchId)));

        var next = _scheduler.Take(CancellationToken.None);
        using var cancellation = new CancellationTokenSource();
        var impatient = _scheduler.Take(cancellation.Token);
        await cancellation.CancelAsync();
        await Assert.ThrowsAsync<TaskCanceledException>(() => impatient);
        Assert.False(next.IsCompleted);
        Wait(1, _first, _second);
        Assert.DoesNotContain((await next).Id, places.Select(static place => place.Id));

        // A server was also started for the caller that has cancelled its request.
        Assert.Equal(FreeRooms + 1 + FreeRooms + 1, _first.Rooms.Count + _second.Rooms.Count);
    }

    [Fact]
    public void A_room_is_free_again_when_nobody_came_who_had_asked_for_it()
    {
        Assert.True(_scheduler.Take(CancellationToken.None).IsCompletedSuccessfully);
        Wait(2, _first, _second);
        Assert.Equal(FreeRooms + 1, _first.Rooms.Count + _second.Rooms.Count);
        Wait(120, _first, _second);
        Assert.Equal(FreeRooms, _first.Rooms.Count + _second.Rooms.Count);
    }

    [Fact]
    public void A_scheduler_that_starts_again_finds_everything_as_it_was()
    {
        _first.Rooms[_first.Rooms.Keys.First()] = RoomStatus.Occupied;
        Wait(2, _first, _second);
        var rooms = _first.Rooms.Keys.Concat(_second.Rooms.Keys).Order().ToArray();
        _scheduler = new RoomScheduler(FreeRooms, _clock);
        Wait(10, _second, _first);
        Assert.Equal(rooms, _first.Rooms.Keys.Concat(_second.Rooms.Keys).Order());
        Assert.Equal(rooms, _scheduler.Rooms.Select(static room => room.Id).Order());
    }

    [Fact]
    public void The_rooms_of_a_machine_that_is_gone_wait_elsewhere()
    {
        Wait(10, _second);
        Assert.Equal(FreeRooms, _second.Rooms.Count);
        Wait(80, _second);
        Assert.Equal(_second.Rooms.Keys.Order(), _scheduler.Rooms.Select(static room => room.Id).Order());
    }

    [Fact]
    public void A_machine_that_leaves_ends_its_matches_first()
    {
        var played = _first.Rooms.Keys.First();
        _first.Rooms[played] = RoomStatus.Occupied;
        _first.IsLeaving = true;
        Wait(10, _first, _second);
        Assert.Equal([played], _first.Rooms.Keys);
        Assert.Equal(FreeRooms, _second.Rooms.Count);

        _first.Rooms[played] = RoomStatus.Ready;
        Wait(1, _first, _second);
        Assert.Empty(_first.Rooms);
    }

    [Fact]
    public void A_machine_on_which_no_server_starts_is_asked_ever_more_seldom()
    {
        _second.IsBroken = true;
        foreach (var id in _second.Rooms.Keys.ToArray())
            _second.Kill(id);

        var before = _second.Starts;
        Wait(60, _first, _second);
        Assert.Equal(FreeRooms, _first.Rooms.Count);
        Assert.InRange(_second.Starts - before, 1, 8);

        // If it is the only machine, the scheduler keeps trying, but with growing pauses.
        Wait(300, _second);
        Assert.InRange(_second.Starts - before, 8, 80);
        _second.IsBroken = false;
        Wait(70, _second);
        Assert.Equal(FreeRooms, _second.Rooms.Count);
    }

    [Fact]
    public void A_server_that_hangs_is_killed()
    {
        var hanging = _first.Rooms.Keys.First();
        _first.Hanging.Add(hanging);
        Wait(20, _first, _second);
        Assert.Empty(_first.Killed);
        Assert.Equal(FreeRooms + 1, _first.Rooms.Count + _second.Rooms.Count);
        Wait(60, _first, _second);
        Assert.Equal([hanging], _first.Killed);
        Assert.Equal(FreeRooms, _first.Rooms.Count + _second.Rooms.Count);
    }

    [Fact]
    public void A_server_that_starts_unasked_takes_no_place_of_one_that_waits()
    {
        Wait(100, _first, _second);
        var waiting = _first.Rooms.Keys.Concat(_second.Rooms.Keys).Order().ToArray();
        _first.Rooms.Add("rescuer", RoomStatus.Starting);
        Wait(10, _first, _second);
        Assert.Equal(waiting.Append("rescuer").Order(), _first.Rooms.Keys.Concat(_second.Rooms.Keys).Order());
    }

    [Fact]
    public void A_server_without_a_machine_is_forgotten_with_its_last_word()
    {
        _scheduler.Hear("by hand", new RoomReport(RoomStatus.Occupied, "third", ":1", 5, new RoomMetadata("", "")));
        Assert.Contains("by hand", _scheduler.Rooms.Select(static room => room.Id));
        _scheduler.Hear("by hand", new RoomReport(RoomStatus.Terminated, "third", ":1", 5, new RoomMetadata("", "")));
        Assert.DoesNotContain("by hand", _scheduler.Rooms.Select(static room => room.Id));
    }

    [Fact]
    public void Only_one_program_speaks_for_a_machine_until_it_is_silent()
    {
        var other = new MachineReport(10, [], [], IsLeaving: true, "other");
        Assert.Null(_scheduler.Hear("first", other));
        Wait(10, _second);
        Assert.NotNull(_scheduler.Hear("first", other));
    }

    [Fact]
    public void Nothing_starts_where_no_machine_has_room_and_the_log_tells_once_of_that_and_of_silent_machines()
    {
        var (small, other, log) = (new TestMachine("small", capacity: 1), new TestMachine("other", capacity: 1), new List<string>());
        _scheduler = new RoomScheduler(FreeRooms, _clock, (text, what) => log.Add($"{text.Split(' ')[^1]} {what}"));
        Wait(10, small, other);
        Assert.Single(small.Rooms);
        Assert.Equal(["servers 2"], log);

        Wait(10, small);
        Wait(10, small, other);
        other.IsLeaving = true;
        Wait(2, small, other);
        Wait(10, small);
        Assert.Equal(["servers 2", "place other", "again other"], log);
    }

    private void Wait(double seconds, params TestMachine[] machines)
    {
        for (var left = seconds; left > 0; left -= 0.5)
        {
            _clock.Advance(0.5);
            foreach (var machine in machines)
                machine.Speak(_scheduler);
        }
    }
}
