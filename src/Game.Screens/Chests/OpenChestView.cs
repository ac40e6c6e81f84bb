using System.Globalization;
using System.Numerics;
using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Platform.Sound;
using Game.Platform.Tweens;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Chests;

/// <summary>The view of a chest ceremony: it animates the rewards that come out of the chest.</summary>
public sealed partial class OpenChestView : CanvasView
{
    private const float JumpSeconds = 0.42f, JumpsFrom = -330;
    private const float SecondsUntilNamed = 0.28f, SecondsShaded = 0.75f;
    private const float LeaveSeconds = 0.14f;
    private const float SecondsOfItems = 0.6f;

    /// <summary>Lifts an animal in the coin, whose edge hides its feet. In design units.</summary>
    private const float HeightInCoin = 78;

    /// <summary>Lifts a new animal above the panel that describes its special. In design units.</summary>
    private const float HeightOverInfo = 50;

    /// <summary>The scale at which even a giraffe fits below its description, and by how much that lifts the feet, in design units.</summary>
    private const float ScaleOfNew = 0.83f, LiftOfNew = 40;

    private const float SecondsBetweenBoosts = 1.1f, CountSeconds = 0.7f;
    private const int MostTokens = 10;
    private const float SecondsUntilTokens = 0.2f;

    /// <summary>The parameter of the tokens' sound: each token sounds higher than the one before.</summary>
    private const string TokensTaken = "Tokens_Taken";

    private readonly CancellationTokenSource _life = new();
    private int _taken;

    [Dependency] private static partial AudioSystem Audio { get; }

    [Part] private CanvasGroup _prize = null!;
    [Part] private RectTransform _picture = null!;
    [Part] private RectTransform _title = null!;
    [Part] private RectTransform _caption = null!;
    [Part] private RectTransform _rays = null!;
    [Part] private CanvasGroup _flash = null!;
    [Part] private UpgradeBar _bar = null!;
    [Part] private Bounce _pulse = null!;

    /// <summary>The tokens that fly from the picture to the bar.</summary>
    [Part] private UITween_CurrenciesToTarget _tokens = null!;

    [Part] private Character3dView _animal = null!;
    [Part] private Text _amount = null!;
    [Part] private Text _boost = null!;
    [Part] private RectTransform _parts = null!;
    [Part] private YarvoLootCoin _coin = null!;
    [Part] private RectTransform _lip = null!;
    [Part] private RectTransform _count = null!;
    [Part] private RectTransform _info = null!;

    /// <summary>The league of the opened chest, which has raised its gold; 0 for rewards without a chest.</summary>
    public int ChestLeague { get; set; }

    /// <summary>Cancelled when the view is destroyed.</summary>
    public CancellationToken Life => _life.Token;

    /// <summary>Animates the appearance of a reward.</summary>
    /// <returns>Duration in seconds.</returns>
    public float Enter(CeremonyReward reward)
    {
        Tween.Kill(this, complete: true);
        _tokens.Stop();
        _prize.Alpha = 1;
        if (reward.Type is RewardType.Items)
        {
            // The cards appear by themselves.
            SoundsManager.Play(SoundType.ChestRewardFlash, SceneObject);
            return SecondsOfItems;
        }

        var isNew = reward.Type == RewardType.NewChar;
        _animal.RectTransform.AnchoredPosition = new Vector2(0, (_coin.IsOpen ? HeightInCoin : isNew ? HeightOverInfo : 0) - (isNew ? LiftOfNew : 0));
        _animal.RectTransform.LocalScale = new Vector3(isNew ? ScaleOfNew : 1);
        if (_coin.IsOpen)
        {
            Pop(_picture, 0);
            Pop(_count, 0.2f);
        }
        else
            Jump(_picture);

        Pop(_rays, 0.1f);

        // An animal appears as a shadow first. Its name comes later, because it would give the animal away.
        var named = reward.Animal.Exists() ? SecondsShaded : SecondsUntilNamed;
        Pop(_title, named);
        Pop(_caption, named + 0.12f);
        Pop(_info, named + 0.3f);
        SoundsManager.Play(SoundType.ChestRewardFlash, SceneObject);
        Tween.After(named, () => SoundsManager.Play(SoundType.ChestRewardTitle, SceneObject)).For(this);
        if (reward.HasBar)
            Fill(reward);

        if (reward.HasBoosts)
            return Boost(reward.Boosts);

        if (!reward.Animal.Exists())
            return reward.Rarity >= MetagameRarityType.Epic ? 0.9f : 0.65f;

        // Shows only the shadow of the animal.
        _animal.IsLocked = true;
        reward.Animal.LoadVoice().Forget();
        Tween.After(SecondsShaded, () => Unveil(reward.Animal)).For(this);
        return SecondsShaded + 0.9f;
    }

    /// <summary>Lets the coin with the hidden prize fly out of the chest.</summary>
    /// <inheritdoc cref="Enter"/>
    public float ShowCoin() => _coin.Fly();

    /// <inheritdoc cref="Enter"/>
    public float TurnCoin(MetagameRarityType rarity)
    {
        var seconds = _coin.Turn(rarity);
        Tween.After(seconds, () =>
        {
            Flash();
            SoundsManager.Play(SoundType.OpenChestPrizeReveal, SceneObject);
        }).For(this);
        return seconds;
    }

    /// <inheritdoc cref="Enter"/>
    public float Leave()
    {
        // Tokens that have not left yet stay where they are.
        var areFlying = _tokens.IsPlaying;
        Tween.Kill(this, complete: true);
        if (!areFlying)
            _tokens.Stop();

        if (_coin.IsOpen)
            _coin.Leave(LeaveSeconds);

        _prize.TweenFade(0, LeaveSeconds).For(this);
        return LeaveSeconds;
    }

    protected override void OnDestroy()
    {
        _life.Cancel();
        base.OnDestroy();
    }

    /// <summary>Counts the amount up through all multipliers, and lists at the end what each has added.</summary>
    private float Boost(IReadOnlyList<MultiplierMetadata> boosts)
    {
        (_amount.Value, _boost.Value) = (Write(boosts[0].AmountBefore), "");
        var delay = 0.6f;
        foreach (var boost in boosts)
        {
            Tween.After(delay, () =>
            {
                _boost.Value = $"{GetName(boost)} x{boost.Multiplier.ToString("0.##", CultureInfo.InvariantCulture)}";
                _boost.RectTransform.PunchScale(new Vector3(0.3f, 0.3f, 0), 0.3f, 3).For(this);
                SoundsManager.Play(SoundType.ChestRewardTitle, SceneObject);
                Tween.Value(boost.AmountBefore, boost.AmountAfter, CountSeconds, value => _amount.Value = Write((uint)MathF.Round(value))).For(this);
            }).For(this);
            delay += SecondsBetweenBoosts;
        }

        Pop(_parts, delay);
        return delay;
    }

    private string GetName(MultiplierMetadata boost) =>
        CeremonyReward.GetNameKey(boost) is var key && key == CeremonyReward.LeagueBonus && ChestLeague > 0 ? Localize("league_x_bonus", ChestLeague) : Localize(key);

    private static string Write(uint amount) => "x" + amount.ToString("N0", CultureInfo.InvariantCulture);

    private void Unveil(CharacterObject animal)
    {
        _animal.IsLocked = false;
        Flash();
        _picture.PunchScale(new Vector3(0.12f, 0.12f, 0), 0.4f, 3).For(this);
        SoundsManager.Play(SoundType.OpenChestPrizeReveal, SceneObject);
        animal.GetSoundEvent(SoundType.CharacterVOCharConfirm).Play();
    }

    private void Flash()
    {
        _flash.Alpha = 0.4f;
        _flash.TweenFade(0, 0.45f).For(this);
    }

    private void Fill(CeremonyReward reward)
    {
        if (reward.IsFinished)
        {
            _bar.SetMaxLevel();
            return;
        }

        _bar.Setup(reward.Before, reward.Needed, showArrowAnimation: true);
        _bar.PlayUpgradingAnimation(reward.Won);
        if (reward.IsInCoin)
        {
            Tween.After(UpgradeBar.GainSeconds, () => SoundsManager.Play(SoundType.LevelUpgradeGain, SceneObject)).For(this);
            return;
        }

        _taken = 0;
        _tokens.UpdateBursts(Math.Min(reward.Won, MostTokens));
        Tween.After(SecondsUntilTokens, _tokens.Play).For(this);
    }

    /// <summary>Lets the bar jump when a token arrives.</summary>
    [Handler]
    private void TakeToken()
    {
        Audio.SetParameter(TokensTaken, _taken++, SceneObject);
        _pulse.Kick(0.05f);
        SoundsManager.Play(SoundType.ChestToken, SceneObject);
    }

    /// <summary>Moves an element from the chest to its position, with a slight overshoot.</summary>
    private void Jump(RectTransform element)
    {
        var place = element.AnchoredPosition;
        element.AnchoredPosition = place with { Y = place.Y + JumpsFrom };
        element.LocalScale = new Vector3(0.15f);
        element.TweenAnchoredMove(place, JumpSeconds).Ease(Ease.OutBack, 1.6f).For(this);
        element.TweenScale(1, JumpSeconds).Ease(Ease.OutBack, 1.6f).For(this);
    }

    private void Pop(RectTransform element, float delay)
    {
        element.LocalScale = new Vector3(0.001f);
        element.TweenScale(1, 0.32f).Ease(Ease.OutBack, 2).Delay(delay).For(this);
    }
}
