using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Hud;

/// <summary>Lets an earned star fly from the announcement to its place in the top bar.</summary>
public sealed partial class StarAnimator : UiBehaviour
{
    private const float AnimationTime = 1;
    private const float TurnTime = 0.8f;
    private const float SecondsToRead = 1.1f;

    [Field] private AnnouncementsView _announcementsView = null!;
    [Field] private TopBarGameInfo _topBarGameInfo = null!;
    [Part] private Image _star = null!;

    /// <param name="starIndex">The index of its place, from 0.</param>
    public void AnimateStar(int starIndex) => StartRoutine(Fly(starIndex));

    private IEnumerator<Wait> Fly(int starIndex)
    {
        yield return Engine.Wait.Seconds(SecondsToRead);
        var news = _announcementsView.CurrentAnnouncement;
        var from = news.Exists() && news.IsActive() ? news.Picture : null;
        if (!from.Exists())
            yield break;

        // The path leads sideways first and then up, so that it does not cross the text.
        var star = _star.RectTransform;
        var (start, end) = (from.Transform.Position, _topBarGameInfo.GetStarPosition(starIndex));
        var corner = start with { X = end.X };
        star.Position = start;
        star.LocalEulerAngles = Vector3.Zero;
        star.SceneObject.SetActive(true);
        SoundsManager.Play(SoundType.StarArrivingGamePlay, _announcementsView.SceneObject);
        star.TweenTurn(new Vector3(0, 0, -360), TurnTime).Ease(Ease.Linear);
        Tween.Value(0, 1, AnimationTime, way => star.Position = Vector3.Lerp(Vector3.Lerp(start, corner, way), Vector3.Lerp(corner, end, way), way)).For(star).Ease(Ease.InOutQuad).OnComplete(() =>
        {
            star.SceneObject.SetActive(false);

            // The next star may have been earned during the flight.
            _topBarGameInfo.SetPlayerStars(Math.Max(_topBarGameInfo.Stars, starIndex + 1));
            SoundsManager.Play(SoundType.StarPlacement, _announcementsView.SceneObject);
        });
    }
}
