using System.Numerics;
using Engine.Animation;
using Engine.Sculpting;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows an animal that orders smaller ones about, and poses with them.</summary>
public abstract partial class CharacterMinionRenderer : CharacterRenderer
{
    private const float SecondsWithoutWeapons = 0.8f;

    private static readonly AnimatorName Aiming = "Aiming";
    private static readonly AnimatorName CancelSpecial = "CancelSpecial";
    private static readonly AnimatorName ActiveStart = "ActiveStart";

    /// <summary>Who stands beside the animal in menus and on the winner's picture, and where.</summary>
    [Field] private Model? _companion;

    [Field] private Vector3[] _companionPlaces = [];
    [Field] private float _companionSize = 0.5f;

    private readonly List<Animator> _companions = [];
    private bool _isPointing;

    public override void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        base.ShowAimAnim(skillProfile, isCancelling);
        if (skillProfile is { Category: SkillCategory.Special })
            Point(!isCancelling);
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        base.CancelAimAnim(skillProfile);
        Point(false);
    }

    public override void HideAimAnim(SkillProfile? skillProfile)
    {
        base.HideAimAnim(skillProfile);
        Point(false);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        Point(false);
        ForceHideAllWeapons();
        PlayState(ActiveStart, SpecialLayerIndex);
        StartRoutine(WaitAndShowAllWeapons(SecondsWithoutWeapons));
    }

    public override void PlayCharStore(bool disableRandomSound)
    {
        base.PlayCharStore(disableRandomSound);
        Pose("LobbyReaction", "Lobby", speed: 1);
    }

    public override void StopCharStore()
    {
        base.StopCharStore();
        Pose("LobbyIdle", "Lobby", speed: 0);
    }

    public override void PlayCharVictory()
    {
        base.PlayCharVictory();
        Pose("VictoryStart", "Victory", speed: 1);
    }

    public override void ResetState()
    {
        base.ResetState();
        _isPointing = false;
        foreach (var companion in _companions)
            companion.SceneObject.Destroy();

        _companions.Clear();
    }

    /// <summary>They greet together.</summary>
    protected override IEnumerable<Wait> RandomReaction()
    {
        var isFirst = true;
        foreach (var wait in Reaction(LobbyMidReactionDelay))
        {
            if (!isFirst)
                Pose("LobbyReaction", "Lobby", speed: 1);

            isFirst = false;
            yield return wait;
        }
    }

    private void Point(bool isPointing)
    {
        if (_isPointing == isPointing)
            return;

        _isPointing = isPointing;
        SetBool(Aiming, isPointing);
        if (isPointing)
        {
            ResetTrigger(CancelSpecial);
            ForceHideAllWeapons();
        }
        else
        {
            SetTrigger(CancelSpecial);
            ShowAllWeapons();
        }
    }

    private void Pose(AnimatorName state, string layer, float speed)
    {
        if (_companions.Count == 0)
            Gather();

        foreach (var companion in _companions)
        {
            companion.Speed = speed;
            companion.Play(state, companion.GetLayerIndex(layer));
        }
    }

    private void Gather()
    {
        if (!_companion.Exists())
            return;

        foreach (var place in _companionPlaces)
        {
            var body = _companion.Create(CharacterModel.SceneObject);
            (body.Transform.LocalPosition, body.Transform.LocalScale) = (place, new Vector3(_companionSize));
            var companion = body.AddComponent<Animator>();
            companion.Controller = AnimalMoves.Of(_companion);
            _companions.Add(companion);
        }
    }
}
