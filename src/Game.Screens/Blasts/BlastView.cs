using System.Numerics;
using Engine.Ui;
using Game.Account.Blasts;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Blasts;

/// <summary>A shooting gallery: ducks behind a curtain, the way through all boards, and the grand prize at its end.</summary>
public sealed partial class BlastView : MenuView
{
    [Part] public BlastShelfView Shelf { get; private set; } = null!;
    [Part] public BlastLevelsView Levels { get; private set; } = null!;
    [Part] private BlastPaywallView _paywall = null!;
    [Part] private BlastGrandPrizeView _grandPrize = null!;

    /// <summary>Ratio of height to width from which a window uses the upright arrangement, with the side panel below the booth.</summary>
    private const float UprightRatio = 1.5f;

    [Part] private RectTransform _booth = null!;
    [Part] private RectTransform _side = null!;
    [Field] private BlastArrangement _usual = new();
    [Field] private BlastArrangement _upright = new();

    private (string Blast, string Board) _shown;
    private Vector2 _size;

    /// <param name="isFirst">Whether the player has just opened the page: then the state appears without animation.</param>
    /// <param name="isBlastRestarting">Whether the boards begin again.</param>
    public void Setup(string playerId, Blast blast, bool isFirst, bool isBlastRestarting)
    {
        if (blast.GetCurrentBoard() is not { } board)
            return;

        _grandPrize.Setup(blast.GetGrandPrizeReward(), blast.Boards.Count, blast.IsLastBoard());
        Levels.Setup(blast.Boards.Count, blast.GetCurrentBoardIndex(), board.Jackpot, isFirst || isBlastRestarting || _shown.Blast != blast.Id);
        (_paywall.Cost, _paywall.Picks) = ((int)board.EntryCostAmount, $"x{board.InitialPicksAmount}");
        var isEntered = blast.CurrentBoard is { Entered: true };
        if (isFirst)
            _paywall.Show(isEntered);
        else
            _paywall.Turn(isEntered, blast.IsLastBoard());

        if (isEntered)
            Shelf.Setup($"{playerId}-{blast.Id}-{blast.Name}-{board.Id}-{board.Number}", board.GetRewardsList());

        _shown = (blast.Id, board.Id);
    }

    protected override void LateUpdate()
    {
        if (RectTransform.Size != _size)
            Arrange();
    }

    private void Arrange()
    {
        _size = RectTransform.Size;
        var places = _size.Y > _size.X * UprightRatio ? _upright : _usual;
        (_booth.AnchoredPosition, _booth.LocalScale) = (places.Booth, new Vector3(places.BoothScale));
        (_side.AnchoredPosition, _side.LocalScale) = (places.Side, new Vector3(places.SideScale));
    }

    /// <summary>Closes the curtain when the blast is over.</summary>
    public void ClosePaywall() => _paywall.Turn(isOpen: false, isLastBoard: false);
}

/// <summary>Positions of the parts of the shooting gallery, from the middle of the screen.</summary>
public sealed partial class BlastArrangement
{
    [Field] public Vector2 Booth { get; private set; }
    [Field] public float BoothScale { get; private set; } = 1;
    [Field] public Vector2 Side { get; private set; }
    [Field] public float SideScale { get; private set; } = 1;
}
