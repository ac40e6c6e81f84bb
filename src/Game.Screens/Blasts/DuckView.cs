using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Tweens;
using Protos;

namespace Game.Screens.Blasts;

/// <summary>A duck on the shelf: it comes up, waits to be shot, falls, and leaves the reward that it has hidden.</summary>
public sealed partial class DuckView : UiBehaviour
{
    [Dependency] private static partial DuckLooks Looks { get; }

    private static readonly Reward EmptyReward = new() { Category = RewardCategory.Empty };

    [Part] private Button _button = null!;
    [Part] private SceneObject _figure = null!;
    [Part] private SceneObject _reward = null!;
    [Part] private SceneObject _hit = null!;
    [Part] private RectTransform _aim = null!;

    /// <summary>Number of different rhythms, so that neighbouring ducks do not rock in step.</summary>
    private const int Rhythms = 3;

    private UITween_ActionPlayer[] _players = [];

    [Bind] public partial Color Feathers { get; private set; } = Color.White;
    [Bind] public partial Sprite? Skin { get; private set; }

    /// <summary>The reward that appeared in the duck's place.</summary>
    [Bind] public partial Reward Reward { get; private set; } = EmptyReward;

    [Bind] public partial bool IsJackpot { get; private set; }
    [Bind] public partial string JackpotText { get; private set; } = "";

    /// <summary>Whether an arrow from the left is in the duck.</summary>
    [Bind] public partial bool IsHitFromLeft { get; private set; }

    [Bind] public partial bool IsHitFromRight { get; private set; }

    /// <summary>Marks the chosen duck at once, before the server answers.</summary>
    [Bind] public partial bool IsAimedAt { get; set; }

    /// <summary>Its look, such as "duck_blue_cap".</summary>
    public string DuckId { get; private set; } = "";

    /// <summary>Counted from 0.</summary>
    public int SlotId { get; private set; }

    public bool IsStanding { get; private set; }

    /// <summary>The area that reacts to taps.</summary>
    public RectTransform Target => _button.RectTransform;

    /// <summary>The point that arrows hit.</summary>
    public RectTransform Bullseye => _aim;

    /// <summary>Called for each shot at the duck while it stands.</summary>
    public Action<DuckView>? Clicked { get; set; }

    public void SetupIdentifiers(string duckId, int slotId)
    {
        (DuckId, SlotId) = (duckId, slotId);
        (Feathers, Skin) = Looks.Find(duckId);
    }

    /// <summary>Lets the duck come up from behind the wave.</summary>
    public void StandUp()
    {
        Reset();
        IsStanding = true;
        _figure.SetActive(true);
        ChangeState("StandingUp");
        ChangeState($"Swimming{SlotId % Rhythms}");
    }

    /// <summary>Hides the duck, which was shot before.</summary>
    public void StayDown()
    {
        Reset();
        _figure.SetActive(false);
    }

    /// <summary>Lets the duck fall back and leave its reward.</summary>
    public void Fall(BlastRewardMetadata found, bool isArrowFromLeft)
    {
        (IsStanding, IsAimedAt, Reward, IsJackpot) = (false, false, found.RewardProposed, found.IsJackpot);
        (IsHitFromLeft, IsHitFromRight) = (isArrowFromLeft, !isArrowFromLeft);
        JackpotText = found.IsGrandPrize ? Localize("blast_grand_prize") : found.IsJackpot ? Localize("blast_jackpot") : "";
        _hit.SetActive(true);
        _reward.SetActive(true);
        ChangeState(isArrowFromLeft ? "HitFromLeft" : "HitFromRight");
        ChangeState(found.IsEmpty ? "PickingUpEmpty" : "PickingUp");
    }

    /// <summary>Handles the player's tap on the duck.</summary>
    public void Shoot()
    {
        if (!IsStanding)
            return;

        SoundsManager.Play(SoundType.CharacterVOUseWeapon, SceneObject);
        Clicked?.Invoke(this);
    }

    protected override void Awake()
    {
        _players = [.. GetComponentsInChildren<UITween_ActionPlayer>(includeInactive: true)];
        _button.OnClick.Add(Shoot);
        StayDown();
    }

    private void Reset()
    {
        foreach (var player in _players)
            player.StopActions();

        (IsStanding, IsAimedAt, Reward, IsJackpot, JackpotText, IsHitFromLeft, IsHitFromRight) = (false, false, EmptyReward, false, "", false, false);
        _hit.SetActive(false);
        _reward.SetActive(false);
    }

    private void ChangeState(string state)
    {
        foreach (var player in _players)
            player.PlayActionByName(state);
    }
}
