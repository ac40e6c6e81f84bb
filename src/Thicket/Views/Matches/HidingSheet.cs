using System.Numerics;
using Engine;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Weapons;

namespace Thicket.Views;

/// <summary>
/// "Barrel": a beaver on a meadow, in a bush and in the snow: without a barrel, in a barrel, while another player collects the barrel, and
/// when it bursts. The last row shows the beaver eating a log.
/// </summary>
[View]
internal sealed class HidingSheet : Behaviour, IView, IPictured
{
    private const string ViewName = "Barrel";
    private const int TileSize = 300;
    private const int TileBottom = 290;
    private const float SecondsForLog = 1.5f;
    private const int FramesToSettle = 90;

    private static readonly BiomeType[] Grounds = [BiomeType.GrassDefault, BiomeType.BushDefault, BiomeType.Snow];

    /// <summary>The frames of the pictures. The beaver gets its barrel before the second one, and the barrel bursts before the last ones.</summary>
    private static readonly int[] Moments = [70, 150, 170, 178, 200];

    private static readonly int[] Bites = [6, 28, 50, 72, 88];

    private StagedMatch _match = null!;
    private int _row;
    private int _frame = -FramesToSettle;

    private bool IsEating => _row == Grounds.Length;

    public static bool Show(string name)
    {
        if (!name.Equals(ViewName, StringComparison.OrdinalIgnoreCase))
            return false;

        new SceneObject(ViewName).AddComponent<HidingSheet>()._match = StagedMatch.Play(nameof(CharacterEnum.Beaver), mode: "solo");
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        var sheet = new ContactSheet(Moments.Length, Grounds.Length + 1, TileSize, TileSize);
        ((SkippingClock)Runtime.Current.Options.RealClock).Stop();
        while (_row <= Grounds.Length)
        {
            var (row, moment) = (_row, Array.IndexOf(IsEating ? Bites : Moments, _frame));
            ContactSheet.Pass(device, isDrawn: moment >= 0);
            if (moment >= 0)
                sheet.Add(device, -TileSize / 2, TileBottom, moment, row);
        }

        sheet.Save(file);
    }

    protected override void Update()
    {
        if (_row > Grounds.Length || !_match.IsReady)
            return;

        var own = _match.Own;
        if (_frame == -FramesToSettle)
            StagedMatch.Face(own, MatchView.FindGround(IsEating ? BiomeType.GrassDefault : Grounds[_row]), distance: 20);
        else if (IsEating)
            Eat(own);
        else
            Hide(own);

        if (++_frame <= Moments[^1] + 1)
            return;

        _frame = -FramesToSettle;
        _row++;
    }

    private void Eat(PlayerController own)
    {
        var shown = own.GetComponent<PlayerRendererController>()!;
        if (_frame == 0)
            shown.StartEffect(EffectType.EatLog, SecondsForLog);
        else if (_frame == Bites[^1] + 10)
            shown.StopEffect(EffectType.EatLog);
    }

    /// <summary>Walks to and fro, so that the animal's traces become visible.</summary>
    private void Hide(PlayerController own)
    {
        var inputs = _match.Holders.InputHolder;
        if (_frame is > 0 and < 160)
            inputs.MoveInput(_frame / 40 % 2 == 0 ? Vector2.UnitX : -Vector2.UnitX);
        else
            inputs.StopMoveInput();

        if (_frame == Moments[0] + 1)
            BarrelGameInputSystem.PlacePlayerInsideBarrel(own.SceneObject);

        var barrel = Runtime.Current.Scenes.FindAll<BarrelController>().FirstOrDefault(found => found.OwnerNetworkId == own.NetId && !found.IsDestroy);
        if (!barrel.Exists())
            return;

        if (_frame > Moments[1] && _frame <= Moments[2])
            barrel.GetComponent<BarrelRendererController>()!.OnStartPickup(fullConsumables: false, 0.6f);
        else if (_frame == Moments[2] + 2)
            barrel.DoUnspawn();
    }
}
