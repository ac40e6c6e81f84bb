/*
 * Ends when the player's collider touches an area whose name matches the configured one. The
 * ruler's collision checker reports touches to Pass, while a timer and FixedUpdate only control
 * the arrow that leads there.
 */
using Game.Match.Tutorials;

namespace Game.Screens.Tutorials;

/// <summary>Waits until the player reaches a part of the arena, and shows the way after a while.</summary>
public sealed partial class OnboardingPassAreaStep : OnboardingTutorialStep
{
    [Field] private string _areaName = "";

    /// <summary>Seconds until the arrow appears.</summary>
    [Field] private float _delayToShowWay = 4;

    private WayPointer _way = null!;
    private OnboardingColliderArea? _area;
    private bool _isLate;

    public override void Start()
    {
        base.Start();
        // Stays null if no area has this name; then no arrow appears.
        _area = Runtime.Current.Scenes.FindAll<OnboardingColliderArea>().FirstOrDefault(area => area.AreaName == _areaName);
        _way = new WayPointer(Match.View);
        After(_delayToShowWay, () => _isLate = true);
    }

    public override void FixedUpdate()
    {
        if (_isLate && _area.Exists())
            _way.LeadTo(_area.Transform.Position);
    }

    public override void OnFinish() => _way.Dispose();

    protected override void OnPlayerTriggerEnter(SceneObject other) => Pass(other);

    /// <summary>
    /// Staying counts as well as entering, because the player may already stand in the area when
    /// this step begins to listen.
    /// </summary>
    protected override void OnPlayerTriggerStay(SceneObject other) => Pass(other);

    private void Pass(SceneObject other)
    {
        if (!IsFinished && other.Exists() && other.GetComponent<OnboardingColliderArea>() is { } area && area.AreaName == _areaName)
            Finished();
    }
}
