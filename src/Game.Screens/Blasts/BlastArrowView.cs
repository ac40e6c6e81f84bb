using System.Globalization;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Tweens;

namespace Game.Screens.Blasts;

/// <summary>The arrow that flies from one of four places before the shelf to a duck.</summary>
public sealed partial class BlastArrowView : UiBehaviour
{
    private const int SpawnPoints = 4, FirstOnTheLeft = 3;
    private const float MillisecondsPerSecond = 1000;

    [Field] private int _arrowFlightAnimationTimeMs = 333;
    [Part] private UITween_ActionPlayer _flight = null!;

    /// <summary>Seconds from the shot to the hit.</summary>
    public float FlightTime => _arrowFlightAnimationTimeMs / MillisecondsPerSecond;

    /// <returns>Whether the arrow comes from the left.</returns>
    public bool ShotAt(RectTransform target)
    {
        var spawnPoint = 1 + Runtime.Current.Random.Next(SpawnPoints);
        Transform.Position = target.TransformPoint(new(target.Rect.Center, 0));
        SceneObject.SetActive(true);
        _flight.StopActions();
        _flight.PlayActionByName(spawnPoint.ToString(CultureInfo.InvariantCulture));
        SoundsManager.Play(SoundType.BlastArrowShot, SceneObject);
        return spawnPoint >= FirstOnTheLeft;
    }

    /// <summary>Hides the arrow after its hit: from now on the duck shows it.</summary>
    public void Hit()
    {
        SoundsManager.Play(SoundType.BlastDuckHit, SceneObject);
        SceneObject.SetActive(false);
    }
}
