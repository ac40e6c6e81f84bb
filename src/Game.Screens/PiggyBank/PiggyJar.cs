using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.PiggyBank;

/// <summary>A glass pig that is filled with coins according to the savings: <c>&lt;PiggyJar fill="{Fill}"/&gt;</c>, in any size.</summary>
public sealed partial class PiggyJar : UiBehaviour
{
    private const float FallsFrom = 170;
    private const float FallSeconds = 0.55f;
    private const float PourSeconds = 0.9f;
    private const float CrackSeconds = 0.8f;

    /// <summary>Places of the coins in the round belly, in the order in which they fill it: layers from below, each from the middle outwards.</summary>
    private static readonly Vector2[] Places = [.. Stack(new Vector2(160, 122), new Vector2(48, 35))];

    private readonly List<RectTransform> _coins = [];
    private int _count;

    /// <summary>The frame in which the pig appeared. Savings that are set in it are not new.</summary>
    private int _firstFrame;

    [Part] private RectTransform _pig = null!;
    [Part] private RectTransform _belly = null!;
    [Part] private Image _coin = null!;
    [Part] private Image _cracks = null!;

    /// <summary>Share of the pig that is filled, from 0 to 1.</summary>
    [Bind] public partial float Fill { get; set; }

    /// <summary>Whether the coins fall in one by one as the pig appears.</summary>
    [Field] public bool PoursIn { get; set; }

    [Bind] public bool IsFull => Fill >= 1;

    /// <summary>Lets cracks spread over the glass.</summary>
    /// <returns>The animation's length in seconds.</returns>
    public float Crack()
    {
        SoundsManager.Play(SoundType.ChestRattle, SceneObject);
        Tween.Value(0, 1, CrackSeconds, part => _cracks.FillAmount = part).Ease(Ease.InQuad).For(this);
        _pig.ShakeAngles(new Vector3(0, 0, 9), CrackSeconds, 16, fadeOut: false).For(this);
        _pig.TweenScale(1.14f, CrackSeconds).Ease(Ease.InQuad).For(this);
        return CrackSeconds;
    }

    /// <summary>Makes the pig jump for joy.</summary>
    public void Jump()
    {
        SoundsManager.Play(SoundType.PiggyBankJump, SceneObject);
        _pig.PunchScale(new Vector3(0.1f, -0.12f, 0), 0.6f, 5).For(this);
    }

    protected override void Awake() => _coin.SceneObject.SetActive(false);

    protected override void OnEnable()
    {
        _cracks.FillAmount = 0;
        _firstFrame = Runtime.Current.Time.FrameCount;
        Show(PoursIn);
    }

    protected override void OnDisable()
    {
        Tween.Kill(this);
        (_pig.LocalScale, _pig.LocalEulerAngles) = (Vector3.One, Vector3.Zero);
        Remove(0);
    }

    partial void OnFillChanged()
    {
        if (_coin.Exists() && IsActiveAndEnabled)
            Show(PoursIn || Runtime.Current.Time.FrameCount > _firstFrame);
    }

    private void Show(bool isPouring)
    {
        // The smallest savings show one coin, and only a full bank shows all of them.
        var count = Fill <= 0 ? 0 : Fill >= 1 ? Places.Length : Math.Clamp((int)(Fill * Places.Length), 1, Places.Length - 1);
        Remove(count);
        var (first, pause) = (_count, PourSeconds / Places.Length);
        for (; _count < count; _count++)
        {
            var coin = GetCoin(_count);
            if (isPouring)
                Drop(_count, (_count - first) * pause);
            else
                coin.SceneObject.SetActive(true);
        }
    }

    private RectTransform GetCoin(int index)
    {
        if (index == _coins.Count)
            _coins.Add(_coin.SceneObject.Instantiate(_belly.SceneObject).GetComponent<RectTransform>()!);

        (_coins[index].AnchoredPosition, _coins[index].LocalEulerAngles) = (Places[index], new Vector3(0, 0, index * 47 % 70 - 35));
        return _coins[index];
    }

    private void Drop(int index, float delay) => Tween.After(delay, () =>
    {
        if (index >= _count)
            return;

        var (coin, place) = (_coins[index], Places[index]);
        coin.SceneObject.SetActive(true);
        coin.AnchoredPosition = new Vector2(place.X * 0.3f, FallsFrom);
        coin.TweenAnchoredMove(place, FallSeconds).Ease(Ease.OutBounce).For(this);
        SoundsManager.Play(SoundType.CoinTweenParticle, SceneObject);
    }).For(this);

    private void Remove(int count)
    {
        for (; _count > count; _count--)
            _coins[_count - 1].SceneObject.SetActive(false);
    }

    private static IEnumerable<Vector2> Stack(Vector2 reach, Vector2 step)
    {
        var isOdd = false;
        for (var y = -reach.Y * 0.97f; y <= reach.Y; y += step.Y)
        {
            var width = reach.X * MathF.Sqrt(1 - y * y / (reach.Y * reach.Y)) + step.X / 4;
            for (var x = isOdd ? step.X / 2 : 0; x <= width; x += step.X)
            {
                // Irregular offsets keep the coins from lying in straight rows.
                var (left, up) = (7 * MathF.Sin(x + y * 3), 6 * MathF.Sin(x * 5 + y));
                yield return new Vector2(x + left, y + up);
                if (x > 0)
                    yield return new Vector2(-x + up, y + left);
            }

            isOdd = !isOdd;
        }
    }
}
