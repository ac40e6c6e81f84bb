using System.Numerics;
using Engine.Ui;
using Game.Account.Characters;
using Game.Platform.Sound;

namespace Game.Screens.Chests;

/// <summary>A thick coin that hides a single prize. It flies out of the chest, and a tap turns it over.</summary>
public sealed partial class YarvoLootCoin : UiBehaviour
{
    private const float FlySeconds = 0.9f, FliesFrom = -360;
    private const float TurnSeconds = 0.85f;

    /// <summary>Two and a half turns, so that the coin stops with its hidden side in front.</summary>
    private const float TurnDegrees = 2.5f * 360;

    private const float SwayDegrees = 17, SwaySpeed = 2.1f;

    [Part] private RectTransform _front = null!;
    [Part] private RectTransform _back = null!;

    /// <summary>Discs between both faces, which form the edge.</summary>
    [Part] private RectTransform _edge = null!;

    [Part] private Image _disc = null!;

    /// <summary>Colours behind the prize, by its rarity, from the lowest.</summary>
    [Field] private List<Color> _colors = [];

    [Field] private float _thickness = 46;

    private float _angle;
    private bool _isWaiting;

    /// <summary>Whether the player has turned the coin.</summary>
    public bool IsOpen { get; private set; }

    /// <returns>Seconds until the coin waits in the middle of the screen.</returns>
    public float Fly()
    {
        Tween.Kill(this);
        (IsOpen, _isWaiting) = (false, false);
        RectTransform.AnchoredPosition = new Vector2(0, FliesFrom);
        RectTransform.LocalScale = new Vector3(0.12f);
        RectTransform.TweenAnchoredMove(Vector2.Zero, FlySeconds * 0.8f).Ease(Ease.OutBack, 1.5f).For(this);
        RectTransform.TweenScale(1, FlySeconds * 0.8f).Ease(Ease.OutBack, 1.5f).For(this);
        Tween.Value(-3 * 360, 0, FlySeconds, Face).Ease(Ease.OutCubic).OnComplete(() => _isWaiting = true).For(this);
        SoundsManager.Play(SoundType.ButtonChestOpeningRay, SceneObject);
        return FlySeconds;
    }

    /// <returns>Seconds until the prize is visible.</returns>
    public float Turn(MetagameRarityType rarity)
    {
        Tween.Kill(this, complete: true);
        (IsOpen, _isWaiting) = (true, false);
        _disc.Color = _colors[Math.Clamp((int)rarity - 1, 0, _colors.Count - 1)];
        Tween.Sequence().For(this)
            .Append(RectTransform.TweenScale(0.86f, TurnSeconds * 0.16f).Ease(Ease.OutQuad))
            .Append(RectTransform.TweenScale(1.16f, TurnSeconds * 0.5f).Ease(Ease.OutQuad))
            .Append(RectTransform.TweenScale(1, TurnSeconds * 0.34f).Ease(Ease.InQuad));
        Tween.Value(_angle, TurnDegrees, TurnSeconds, Face).Ease(Ease.InOutQuad).For(this);
        SoundsManager.Play(SoundType.ChestRewardFlash, SceneObject);
        return TurnSeconds;
    }

    /// <summary>Shrinks the coin until it is gone.</summary>
    public void Leave(float seconds) => RectTransform.TweenScale(0.001f, seconds).Ease(Ease.InQuad).For(this);

    protected override void OnDisable() => Tween.Kill(this);

    protected override void Update()
    {
        if (_isWaiting)
            Face((float)Math.Sin(Runtime.Current.Time.Now * SwaySpeed) * SwayDegrees);
    }

    /// <summary>Rotates the coin around its upright axis: the faces become narrower, and the edge shows between them.</summary>
    private void Face(float degrees)
    {
        _angle = degrees;
        var (sine, cosine) = MathF.SinCos(degrees * MathF.PI / 180);
        var near = _thickness / 2 * sine * MathF.Sign(cosine);
        var (breadth, shown) = (MathF.Max(0.03f, MathF.Abs(cosine)), cosine >= 0 ? _front : _back);
        _front.SceneObject.SetActive(shown == _front);
        _back.SceneObject.SetActive(shown == _back);
        Put(shown, near);
        var discs = _edge.ChildCount;
        for (var i = 0; i < discs; i++)
            Put((RectTransform)_edge.GetChild(i), near * (2f * i / discs - 1));

        void Put(RectTransform part, float place)
        {
            part.AnchoredPosition = new Vector2(place, 0);
            part.LocalScale = new Vector3(breadth, 1, 1);
        }
    }
}
