using Engine.Animation;
using Engine.Ui;
using Game.Account.Rewards;
using Game.Account.TowerOfFortune;
using Game.Match.Animals;
using Game.Platform.Sound;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.TowerOfFortune;

/// <summary>What the player sees of the tower.</summary>
public enum TowerFace
{
    Entrance,
    Hall,
    Top,
}

/// <summary>How a climb looks: doors, what was behind them, the flight to the next floor, and the guard. It knows no rules.</summary>
public sealed partial class TowerOfFortuneView : FramedView
{
    private const double SecondsOfArrival = 1, SecondsOfDoor = 2, SecondsOfReward = 2.35, SecondsOfPop = 0.5, SecondsOfOtherDoors = 1.5, SecondsToPass = 0.76, SecondsBeyond = 1, SecondsOfPanels = 0.5;

    /// <summary>By which door the player has come if nobody has seen that.</summary>
    private const int UnseenPath = 2;

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private partial RewardPictures Pictures { get; }

    [Part] private TowerLand _land = null!;

    /// <summary>Moves the panels around the doors.</summary>
    [Part] private TimelineDirector _panels = null!;

    private CancellationTokenSource _visit = new();

    /// <summary>A step of the climb plays, and nothing answers the player.</summary>
    private bool _isPlayingAnimation;

    private bool _isDoorsLocked;

    [Bind] public partial TowerFace Face { get; private set; }
    [Bind] public bool IsAtEntrance => Face == TowerFace.Entrance;
    [Bind] public bool IsInHall => Face == TowerFace.Hall;
    [Bind] public bool IsAtTop => Face == TowerFace.Top;

    /// <summary>The floors around the player.</summary>
    [Bind] public partial IReadOnlyList<ToFZone> Zones { get; private set; } = [];

    [Bind] public partial TowerOfFortuneFloor Floor { get; private set; }
    [Bind] public partial TowerOfFortuneFloor NextLuckyFloor { get; private set; }
    [Bind] public string FloorText => Localize("tower_floor", Floor.DisplayNumber);
    [Bind] public string NextLuckyText => Localize("tower_next_lucky", NextLuckyFloor.DisplayNumber);
    [Bind] public bool IsLucky => !Floor.HasGuard;
    [Bind] public bool HasGuardAhead => Floor.HasGuard;

    /// <summary>What the player has won so far, as far as he has seen it.</summary>
    [Bind] public partial IReadOnlyList<Reward> Rewards { get; private set; } = [];

    [Bind] public bool HasRewards => Rewards.Count > 0;

    /// <summary>The player leaves with nothing if he leaves now.</summary>
    [Bind] public partial bool IsCaught { get; private set; }

    /// <summary>What a door has just brought.</summary>
    [Bind] public partial Reward? Found { get; private set; }

    [Bind] public string FoundName => Found == null ? "" : RewardView.GetTitle(Found, Pictures.Characters);

    /// <summary>The guard stands before the player, and wants to be paid.</summary>
    [Bind] public partial bool HasGuard { get; private set; }

    [Bind] public CharacterObject? Guard => HasGuard ? Pictures.Characters.NpcObjects[0] : null;

    /// <summary>What the last door has brought.</summary>
    [Bind] public partial Reward? TopPrize { get; private set; }

    [Bind] public CharacterObject? TopAnimal => TopPrize is { IsSpecificCharacter: true } or { IsSpecificSkin: true } ? Pictures.FindCharacter(TopPrize!.Type) : null;
    [Bind] public int TopSkin => TopPrize is { IsSkin: true } ? (int)TopPrize.Amount : 0;
    [Bind] public bool IsTopThing => TopPrize != null && !TopAnimal.Exists();

    public bool IsBusy => _isPlayingAnimation;

    /// <summary>The player may open a door now.</summary>
    public bool CanChoose(int door) => IsInHall && !HasGuard && !_isPlayingAnimation && !_isDoorsLocked && !_land.Doors[door].IsLocked;

    /// <summary>Ends whatever still plays.</summary>
    public void Leave()
    {
        _visit.Cancel();
        _visit = new CancellationTokenSource();
        _isPlayingAnimation = _isDoorsLocked = false;
        (Found, HasGuard) = (null, false);
        if (Face != TowerFace.Entrance)
            ResetDoors();
    }

    public void ShowEntrance()
    {
        Leave();
        Face = TowerFace.Entrance;
    }

    /// <summary>Brings the player to a floor.</summary>
    /// <param name="guardDoor">The door behind which he has met the guard there; below 0, he has not.</param>
    public async Task Present(TofInstance tower, int floor, IReadOnlyList<Reward> rewards, int guardDoor)
    {
        Leave();
        (_isPlayingAnimation, IsCaught, Rewards) = (true, false, rewards);
        ShowFloor(tower, floor, UnseenPath);
        Face = TowerFace.Hall;
        Play("TowerPanelsOut");
        _land.Set.Arrive();
        SoundsManager.Play(SoundType.TofEntrance, SceneObject);
        await Pause(SecondsOfArrival);
        _land.Settle();
        Play("TowerPanelsIn");
        SoundsManager.Play(SoundType.TofLevelTrackerIn, SceneObject);
        if (guardDoor >= 0)
            LockDoor(guardDoor);

        _isPlayingAnimation = false;
    }

    /// <summary>The player has touched a door. Until <see cref="Unlock"/>, or until he knows what is behind it, he cannot touch another one.</summary>
    public void Lock(int door)
    {
        _isDoorsLocked = true;
        _land.Doors[door].Rattle();
    }

    public void Unlock()
    {
        _isDoorsLocked = false;
        foreach (var door in _land.Doors)
            door.Settle();
    }

    /// <summary>Opens a door, shows what was there and what the player has missed, and leads him on.</summary>
    /// <param name="found">What was behind the door, then behind the others that can be opened.</param>
    /// <param name="rewards">All that he has won.</param>
    /// <param name="floor">Where he stands now.</param>
    public async Task OpenDoors(int door, IReadOnlyList<Reward> found, IReadOnlyList<Reward> rewards, TofInstance tower, int floor)
    {
        (_isPlayingAnimation, _isDoorsLocked) = (true, false);
        Open(door, found[0]);
        SoundsManager.Play(SoundType.TofRewardDoor, SceneObject);
        await Pause(SecondsOfDoor);

        Found = found[0];
        SoundsManager.Play(SoundType.TofRewardReceive, SceneObject);
        await Pause(SecondsOfReward);
        (Found, Rewards) = (null, rewards);
        SoundsManager.Play(SoundType.TofAccumulatedRewardsPop, SceneObject);
        await Pause(SecondsOfPop);

        var missed = new Queue<Reward>(found.Skip(1));
        foreach (var other in _land.Doors.Where(other => other.Index != door && !other.IsLocked))
        {
            if (!missed.TryDequeue(out var reward))
                break;

            SoundsManager.Play(SoundType.TofDoorOpenHalf, other.SceneObject);
            other.Open(reward, isWide: false);
        }

        await Pause(SecondsOfOtherDoors);
        if (floor > tower.Top)
        {
            ShowTop(found[0]);
            return;
        }

        foreach (var other in _land.Doors)
            other.Clear();

        Play("TowerPanelsAway");
        _land.Set.Pass(door);
        await Pause(SecondsToPass);
        ResetDoors();
        await Pause(SecondsBeyond - SecondsOfPanels);
        Play("TowerPanelsIn");
        await Pause(SecondsOfPanels);
        _land.Settle();
        ShowFloor(tower, floor, door);
        Play("TowerNextZone");
        SoundsManager.Play(SoundType.TofNextZone, SceneObject);
        _isPlayingAnimation = false;
    }

    /// <summary>The guard comes out of a door.</summary>
    public async Task MeetGuard(int door)
    {
        (_isPlayingAnimation, IsCaught) = (true, true);
        if (door >= 0)
        {
            Open(door, new Reward { Category = RewardCategory.Bomb });
            SoundsManager.Play(SoundType.TofDoorGuard, SceneObject);
            await Pause(SecondsOfDoor);
        }

        HasGuard = true;
        SoundsManager.Play(SoundType.TofGuardFoundOverlay, SceneObject);
        Play("TowerBusted");
        (_isPlayingAnimation, _isDoorsLocked) = (false, true);
    }

    /// <summary>The guard has been paid, and goes back behind his door.</summary>
    public void Retry(int guardDoor)
    {
        (HasGuard, IsCaught, _isDoorsLocked) = (false, false, false);
        if (guardDoor >= 0)
            LockDoor(guardDoor);
    }

    /// <summary>No door is left.</summary>
    public void ShowTop(Reward prize, IReadOnlyList<Reward>? rewards = null)
    {
        if (rewards != null)
        {
            Leave();
            Rewards = rewards;
        }

        (TopPrize, Face, IsCaught) = (prize, TowerFace.Top, false);
        (_isPlayingAnimation, _isDoorsLocked) = (false, false);
        ResetDoors();
        SoundsManager.Play(SoundType.TofLevelTrackerOut, SceneObject);
        SoundsManager.Play(SoundType.TofFinalReward, SceneObject);
        _land.Set.Celebrate();
    }

    /// <summary>Who stands outside does not wait for the hall to be built.</summary>
    partial void OnFaceChanged() => _land.SceneObject.SetActive(Face != TowerFace.Entrance);

    private void ShowFloor(TofInstance tower, int floor, int path) => (Zones, Floor, NextLuckyFloor) = (ToFZone.Around(tower, floor, path), tower.GetFloor(floor), tower.FindNextLucky(floor));

    private void Open(int door, Reward reward)
    {
        var chosen = _land.Doors[door];
        SoundsManager.Play(chosen.OpenSoundToPlay, chosen.SceneObject);
        chosen.Open(reward, isWide: true);
    }

    /// <summary>The guard shows himself before his door closes.</summary>
    private void LockDoor(int door)
    {
        var guarded = _land.Doors[door];
        if (!guarded.Character.Exists())
            guarded.Open(new Reward { Category = RewardCategory.Bomb }, isWide: true);

        guarded.Lock();
    }

    private void ResetDoors()
    {
        foreach (var door in _land.Doors)
            door.ResetDoor();
    }

    private void Play(string timeline) => _panels.Play(Assets.Load<Timeline>(timeline)!);

    private Task Pause(double seconds) => GameTask.Delay(seconds, cancellation: _visit.Token);
}
