using Game.Match.Tutorials;

namespace Game.Screens.Tutorials;

/// <summary>Waits until the player is in a part of the arena.</summary>
public sealed partial class OnboardingPassAreaStep : OnboardingTutorialStep
{
    [Field] private string _areaName = "";

    public override void FixedUpdate()
    {
    }

    protected override void OnPlayerTriggerEnter(SceneObject other) => Pass(other);

    protected override void OnPlayerTriggerStay(SceneObject other) => Pass(other);

    private void Pass(SceneObject other)
    {
        if (!IsFinished && other.Exists() && other.GetComponent<OnboardingColliderArea>() is { } area && area.AreaName == _areaName)
            Finished();
    }
}
