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

/// <summary>The parts of the tower that the view can show.</summary>
public enum TowerFace
{
    Entrance,
    Hall,
    Top,
}

/// <summary>Plays the steps of a climb: the doors with their rewards, the flight to the next floor, and the guard. The rules are elsewhere.</summary>
public sealed partial class TowerOfFortuneView : FramedView
{
    private const double SecondsOfArrival = 1, SecondsOfDoor = 2, SecondsOfReward = 2.35, SecondsOfPop = 0.5, SecondsOfOtherDoors = 1.5, SecondsToPass = 0.76, SecondsBeyond = 1, SecondsOfPanels = 0.5;

    /// <summary>The door that the track shows for the floor below if the real one is unknown, since the player has returned to a running climb.</summary>
    private const int UnseenPath = 2;

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private partial RewardPictures Pictures { get; }

    [Part] private TowerLand _land = null!;

    /// <summary>Animates the panels around the doors.</summary>
    [Part] private TimelineDirector _panels = null!;

    private CancellationTokenSource _visit = new();

    /// <summary>Whether an animation is playing, and taps are ignored.</summary>
    private bool _isPlayingAnimation;

    private bool _isDoorsLocked;

    [Bind] public partial TowerFace Face { get; private set; }
    [Bind] public bool IsAtEntrance => Face == TowerFace.Entrance;
    [Bind] public bool IsInHall => Face == TowerFace.Hall;
    [Bind] public bool IsAtTop => Face == TowerFace.Top;

    /// <summary>The floors that the track shows.</summary>
    [Bind] public partial IReadOnlyList<ToFZone> Zones { get; private set; } = [];

    [Bind] public partial TowerOfFortuneFloor Floor { get; private set; }
    [Bind] public partial TowerOfFortuneFloor NextLuckyFloor { get; private set; }
    [Bind] public string FloorText => Localize("tower_floor", Floor.DisplayNumber);
    [Bind] public string NextLuckyText => Localize("tower_next_lucky", NextLuckyFloor.DisplayNumber);
    [Bind] public bool IsLucky => !Floor.HasGuard;
    [Bind] public bool HasGuardAhead => Floor.HasGuard;

    /// <summary>The rewards of this climb so far. The latest one is added after its animation.</summary>
    [Bind] public partial IReadOnlyList<Reward> Rewards { get; private set; } = [];

    [Bind] public bool HasRewards => Rewards.Count > 0;

    /// <summary>Whether the guard has caught the player, who would lose all rewards by leaving now.</summary>
    [Bind] public partial bool IsCaught { get; private set; }

    /// <summary>The reward behind the door that was just opened.</summary>
    [Bind] public partial Reward? Found { get; private set; }

    [Bind] public string FoundName => Found == null ? "" : RewardView.GetTitle(Found, Pictures.Characters);

    /// <summary>Whether the guard stands before the player and demands a payment.</summary>
    [Bind] public partial bool HasGuard { get; private set; }

    [Bind] public CharacterObject? Guard => HasGuard ? Pictures.Characters.NpcObjects[0] : null;

    /// <summary>The main reward, from the last door.</summary>
    [Bind] public partial Reward? TopPrize { get; private set; }

    [Bind] public CharacterObject? TopAnimal => TopPrize is { IsSpecificCharacter: true } or { IsSpecificSkin: true } ? Pictures.FindCharacter(TopPrize!.Type) : null;
    [Bind] public int TopSkin => TopPrize is { IsSkin: true } ? (int)TopPrize.Amount : 0;
    [Bind] public bool IsTopThing => TopPrize != null && !TopAnimal.Exists();

    public bool IsBusy => _isPlayingAnimation;

    /// <summary>Whether the player can open the door now.</summary>
    public bool CanChoose(int door) => IsInHall && !HasGuard && !_isPlayingAnimation && !_isDoorsLocked && !_land.Doors[door].IsLocked;

    /// <summary>Cancels all animations and resets the hall.</summary>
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

    /// <summary>Plays the player's arrival on a floor.</summary>
    /// <param name="guardDoor">Index of the door behind which the player has found the guard on this floor; below 0 if not yet.</param>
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

    /// <summary>Lets the tapped door rattle. Other doors are locked until <see cref="Unlock"/> is called, or the reward has shown.</summary>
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

    /// <summary>Opens a door, shows its reward and those that the player has missed, and flies to the next floor.</summary>
    /// <param name="found">The reward behind the door, then those behind the other doors that are not locked.</param>
    /// <param name="rewards">All rewards of this climb.</param>
    /// <param name="floor">The floor that the player is on now.</param>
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

    /// <summary>Shows the guard, who comes out of a door.</summary>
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

    /// <summary>Sends the paid guard back behind the door.</summary>
    public void Retry(int guardDoor)
    {
        (HasGuard, IsCaught, _isDoorsLocked) = (false, false, false);
        if (guardDoor >= 0)
            LockDoor(guardDoor);
    }

    /// <summary>Shows the top of the tower with the main reward.</summary>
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

    /// <summary>Hides the hall at the entrance, so that the player does not have to wait until it is built.</summary>
    partial void OnFaceChanged() => _land.SceneObject.SetActive(Face != TowerFace.Entrance);

    private void ShowFloor(TofInstance tower, int floor, int path) => (Zones, Floor, NextLuckyFloor) = (ToFZone.Around(tower, floor, path), tower.GetFloor(floor), tower.FindNextLucky(floor));

    private void Open(int door, Reward reward)
    {
        var chosen = _land.Doors[door];
        SoundsManager.Play(chosen.OpenSoundToPlay, chosen.SceneObject);
        chosen.Open(reward, isWide: true);
    }

    /// <summary>Closes the guard's door, after showing the guard behind it.</summary>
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
