using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Tweens;
using Game.Screens.Navigation;

namespace Game.Screens.SagaMaps;

/// <summary>The saga map's islands, with the number of stars that the player has collected.</summary>
public sealed partial class SagaMapView : FramedView
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const float SecondsBeforeStars = 0.75f, SecondsOfStars = 1;

    [Part] public SagaMapLand Land { get; private set; } = null!;
    [Part] private Image _star = null!;

    /// <summary>Lets stars fly from a level to the counter, which counts them up.</summary>
    public void AnimStars(int level, int before, int after, Action<int> count)
    {
        if (Land.FindView(level) is var origin && origin.Exists())
        {
            var stars = Assets.Load<CurrenciesToTargetAnimator>()!.SceneObject.Instantiate(SceneObject).GetComponent<CurrenciesToTargetAnimator>()!;
            stars.Transform.Position = origin.Transform.Position;
            stars.Setup(_star.Sprite!, _star.RectTransform, () => after - before, onFirstHit: () => SoundsManager.Play(SoundType.StarPlacement, SceneObject), onLastHit: stars.SceneObject.Destroy);
            stars.Play();
        }

        Tween.Value(before, after, SecondsOfStars, value => count((int)MathF.Round(value))).Delay(SecondsBeforeStars).For(this);
    }
}
