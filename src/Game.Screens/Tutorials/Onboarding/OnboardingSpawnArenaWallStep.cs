/*
 * Closes the arena in two stages: Start switches on the wall and its navigation collider but hides
 * the visible part, and after a short delay Drop lets that part fall. Land runs when the fall is
 * over and finishes the step, so the next step waits for the impact. The bootstrap step has
 * switched the same objects off before.
 */
using System.Numerics;
using Game.Match.Tutorials;
using Game.Platform.Sound;

namespace Game.Screens.Tutorials;

/// <summary>Lets a wall fall that closes the arena behind the player. It blocks the way from the first moment.</summary>
public sealed partial class OnboardingSpawnArenaWallStep : OnboardingTutorialStep
{
    [Field] private float _animationDelay = 1;
    [Field] private Ease _animationEase = Ease.Linear;
    [Field] private float _fromY = 15;
    [Field] private float _toY;
    [Field] private float _startDelay = 0.3f;

    /// <summary>The dust effect as the wall lands.</summary>
    [Field, Presentation] private SceneObject? _dust;

    [Field, Presentation] private SoundEvent _thud;

    private static OnboardingWallObject Wall => Runtime.Current.Scenes.FindFirst<OnboardingWallObject>()!;

    public override void Start()
    {
        base.Start();
        var wall = Wall;
        wall.NavMeshColliderObject.SetActive(true);
        wall.WallObject.SetActive(true);
        wall.WallObjectVisual.SetActive(false);
        After(_startDelay, () => Drop(wall.WallObjectVisual));
    }

    public override void FixedUpdate()
    {
    }

    private void Drop(SceneObject shown)
    {
        shown.SetActive(true);
        // The start height is an offset from the present position, but the end height is absolute.
        // With the defaults, a visual at height 2 starts at 17 and falls to 0.
        shown.Transform.Position += new Vector3(0, _fromY, 0);
        shown.Transform.TweenMove(shown.Transform.Position with { Y = _toY }, _animationDelay).Ease(_animationEase).OnComplete(Land);
    }

    private void Land()
    {
        Strike(_dust, _thud, Wall.WallObjectVisual.Transform.Position);
        Finished();
    }
}
