using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Tweens;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Blasts;

/// <summary>The ducks of a board, one for each of its symbols.</summary>
public sealed partial class BlastShelfView : UiBehaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string Impact = "Impact";
    private const float SecondsBetweenDucks = 0.01f;

    [Part] private BlastArrowView _arrow = null!;
    [Part] private UITween_ActionPlayer _panel = null!;

    private readonly List<DuckView> _ducks = [];
    private BlastShelfLayoutGroup[] _rows = [];
    private Routine _filling;

    /// <summary>Raised with the duck that the player shoots at.</summary>
    [Field] public ObjectEvent<DuckView> OnShot { get; private set; } = new();

    /// <summary>Lets the ducks of a board come up one after the other, except for those that are shot already.</summary>
    /// <param name="boardId">Key under which the device stores the looks of the ducks.</param>
    /// <param name="symbolsFlippedRewards">The found reward by slot; none for a duck that still stands.</param>
    public void Setup(string boardId, IReadOnlyList<Reward?> symbolsFlippedRewards)
    {
        _filling.Stop();
        foreach (var duck in _ducks)
            duck.StayDown();

        foreach (var row in _rows)
            row.Count = symbolsFlippedRewards.Count;

        _filling = StartRoutine(PopulateShelf(GetBoard(boardId, symbolsFlippedRewards.Count), symbolsFlippedRewards));
    }

    /// <summary>Shoots at a duck, which falls when the arrow arrives.</summary>
    public void Shoot(DuckView duck, BlastRewardMetadata found) => StartRoutine(Hit(duck, found, _arrow.ShotAt(duck.Bullseye)));

    protected override void Awake() => _rows = [.. GetComponentsInChildren<BlastShelfLayoutGroup>(includeInactive: true).OrderBy(static row => row.Row)];

    protected override void OnDisable() => _arrow.SceneObject.SetActive(false);

    private static SoundType FindSound(BlastRewardMetadata found) =>
        found.IsEmpty ? SoundType.BlastPrizeEmpty : found.IsGrandPrize ? SoundType.BlastPrizeGrand : found.IsJackpot ? SoundType.BlastPrizeJackpot : SoundType.BlastPrizeRegular;

    private static string[] GetBoard(string boardId, int size)
    {
        var looks = BlastPlayerPreferences.GetBlastBoard(boardId);
        if (looks.Length == size)
            return looks;

        var random = Runtime.Current.Random;
        looks = DuckLooks.Draw(size, random.Next(DuckLooks.DuckColor.Count), random.Next(DuckLooks.DuckSkin.Count));
        BlastPlayerPreferences.SetBlastBoard(boardId, looks);
        return looks;
    }

    private IEnumerator<Wait> Hit(DuckView duck, BlastRewardMetadata found, bool isArrowFromLeft)
    {
        yield return Wait.Seconds(_arrow.FlightTime);
        _arrow.Hit();
        _panel.PlayActionByName(Impact);
        duck.Fall(found, isArrowFromLeft);
        SoundsManager.Play(FindSound(found), SceneObject);
        if (found.IsEmpty)
            TooltipView.Explain(duck.RectTransform, Localize("blast_nothing"), Localize("blast_try_again"));
    }

    private IEnumerator<Wait> PopulateShelf(string[] looks, IReadOnlyList<Reward?> rewards)
    {
        for (var slot = 0; slot < looks.Length && BlastShelfLayoutGroup.FindRow(slot) != null; slot++)
        {
            var duck = GetDuck(slot);
            duck.SetupIdentifiers(looks[slot], slot);
            if (rewards[slot] == null)
                duck.StandUp();

            yield return Wait.Seconds(SecondsBetweenDucks);
        }
    }

    private DuckView GetDuck(int slot)
    {
        if (slot < _ducks.Count)
            return _ducks[slot];

        var row = _rows[BlastShelfLayoutGroup.FindRow(slot)!.Value];
        var duck = Assets.Load<DuckView>()!.SceneObject.Instantiate(row.SceneObject).GetComponent<DuckView>()!;
        duck.SetupIdentifiers("", slot);
        duck.SceneObject.Name = $"duck{slot + 1}";
        duck.Clicked = OnShot.Invoke;
        _ducks.Add(duck);
        return duck;
    }
}
