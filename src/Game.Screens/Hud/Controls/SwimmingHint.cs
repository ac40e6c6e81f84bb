using Game.Match.Flow;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>Tells whoever gets into the water why padlocks lie on his controls, once in each of the first matches in which he does.</summary>
public sealed partial class SwimmingHint : Behaviour
{
    public const string Lesson = "Water";

    private const int MatchesToLearn = 3;
    private const float SecondsToRead = 3;
    private const float SecondsBetweenLooks = 0.25f;

    [Field] private SkillControl[] _controls = [];

    private double _nextLook;
    private bool _isSwimming;

    protected override void Update()
    {
        var now = Runtime.Current.Time.Now;
        if (now < _nextLook)
            return;

        _nextLook = now + SecondsBetweenLooks;

        // Whoever only touches the bank is out again before he has read it, and whoever reads something else is told afterwards.
        var wasSwimming = _isSwimming;
        var control = Array.Find(_controls, static control => control.IsActiveAndEnabled && control.RestsInWater);
        _isSwimming = control.Exists() && GameCore.MatchReferee is { State: MatchState.Running };
        if (control.Exists() && _isSwimming && wasSwimming && GetComponentInParent<GameplayView>() is { Refusal: var note } && note.HasToLearn(Lesson, MatchesToLearn))
            control.ExplainWater(SecondsToRead);
    }
}
