using Engine.Ui;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Shows how to use a med-kit, and waits until the player has done it.</summary>
public sealed partial class OnboardingWaitUseHealStep : OnboardingTutorialStep
{
    private const float SecondsToPoint = 0.3f;

    /// <summary>Share of health from 0 to 1. A player with more has already used the med-kit.</summary>
    private const float HighestHealthBeforeUse = 0.3f;

    private const float RingSize = 0.85f;
    private static readonly System.Numerics.Vector2 KeysOffset = new(128, 0);

    private readonly List<PointerView> _pointerViews = [];
    private int _oldPlayerHealth;

    public override void Start()
    {
        base.Start();
        SpeakFromTop();
        _oldPlayerHealth = Match.Health.CurrentHealth;
        After(SecondsToPoint, Point);
    }

    public override void FixedUpdate()
    {
        if (Match.Health.CurrentHealth != _oldPlayerHealth || Match.Health.CurrentHealthPercent > HighestHealthBeforeUse)
            Finished();
        else
            OfferMedKit();
    }

    public override void OnFinish()
    {
        ShowOwnKey(true);
        foreach (var pointer in _pointerViews)
            pointer.SceneObject.Destroy();

        _pointerViews.Clear();
    }

    private void Point()
    {
        if (IsFinished)
            return;

        var ring = PointerView.Create(Match.View.SceneObject);
        ring.FollowUIPosition(Match.View.HealButton.Transform);
        ring.AnimatePointerClick(RingSize);
        _pointerViews.Add(ring);

        var key = PointerView.Create(Match.View.SceneObject);
        key.FollowUIPosition(Match.View.HealButton.Transform);
        key.AnimateKeys(Match.View.HealButton.GetComponent<ControlBinding>()!, KeysOffset);
        _pointerViews.Add(key);
        ShowOwnKey(false);
    }

    /// <summary>Shows or hides the button's own key, which would appear twice beside the large one.</summary>
    private void ShowOwnKey(bool isShown)
    {
        foreach (var sign in Match.View.HealButton.GetComponentsInChildren<ControlSign>(includeInactive: true))
            sign.SceneObject.SetActive(isShown);
    }
}
