/*
 * Keeps small companion models in step with the animal in menus and on the victory screen. Each
 * override runs the base behaviour first and then applies the matching state or speed to the
 * companions. They are created on the first pose that finds the shared list empty, and ResetState
 * destroys them, so the next pose builds a new set.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Sculpting;

namespace Game.Match.Animals;

/// <summary>Shows an animal with smaller companions, which pose with it.</summary>
public abstract partial class CharacterMinionRenderer : CharacterRenderer
{
    /// <summary>Model and positions of the companions in menus and on the victory screen.</summary>
    [Field] private Model? _companion;

    [Field] private Vector3[] _companionPlaces = [];
    [Field] private float _companionSize = 0.5f;

    private readonly List<Animator> _companions = [];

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

    public override void RestCharStore(float pace)
    {
        base.RestCharStore(pace);
        // Changes only the speed of companions that already exist; unlike Pose, this creates none.
        foreach (var companion in _companions)
            companion.Speed = pace;
    }

    public override void PlayCharVictory()
    {
        base.PlayCharVictory();
        Pose("VictoryStart", "Victory", speed: 1);
        // Must follow Pose, which may only now have created the companions that receive the value.
        foreach (var companion in _companions)
            companion.SetInteger(VictoryComplexityParam, VictoryComplexity);
    }

    public override void ResetState()
    {
        base.ResetState();
        foreach (var companion in _companions)
            companion.SceneObject.Destroy();

        _companions.Clear();
    }

    /// <summary>The animal and its companions greet together.</summary>
    protected override IEnumerable<Wait> RandomReaction()
    {
        var isFirst = true;
        foreach (var wait in Reaction(LobbyMidReactionDelay))
        {
            // The first wait passes without a pose, so the companions start when the reaction
            // resumes after it and pose again before each later wait.
            if (!isFirst)
                Pose("LobbyReaction", "Lobby", speed: 1);

            isFirst = false;
            yield return wait;
        }
    }

    private void Pose(AnimatorName state, string layer, float speed)
    {
        // Without a model or places the list stays empty, so Gather runs again at each call and
        // the loop below does nothing.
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
