/*
 * Takes one picture for each pair of animal and direction, with the local player of a staged match
 * as the model. Update plays the turns: it changes the player's looks at the first direction of
 * each animal and feeds movement input for 45 frames a turn. Save passes frames and cuts a tile
 * around the player's feet on the last frame of each turn. Both go by _turn and _frame, which
 * Update alone changes.
 */
using System.Numerics;
using Engine;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Thicket.Views;

/// <summary>"Names": shows whether the name covers an animal's face while it runs up, across and down the screen, and while it stands.</summary>
[View]
internal sealed partial class NameSheet : Behaviour, IView, IPictured
{
    [Dependency] private static partial Screen Screen { get; }

    private const string ViewName = "Names";
    private const int TileSize = 200;
    private const int AnimalsInRow = 3;
    private const int FramesEach = 45;

    private static readonly Vector3 Place = new(8.6f, 0, -1);

    private static readonly CharacterEnum[] Animals = [.. Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.None)];

    /// <summary>
    /// The first entry also tells Update to change the animal, so it must not occur twice.
    /// </summary>
    private static readonly Vector2[] Ways = [Vector2.UnitY, Vector2.UnitX, -Vector2.UnitY, Vector2.Zero];

    private StagedMatch _match = null!;
    private int _turn;
    private int _frame;

    private static int Turns => Animals.Length * Ways.Length;

    public static bool Show(string name)
    {
        if (!name.Equals(ViewName, StringComparison.OrdinalIgnoreCase))
            return false;

        new SceneObject(ViewName).AddComponent<NameSheet>()._match = StagedMatch.Play(nameof(CharacterEnum.Fox));
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        var rows = (Animals.Length + AnimalsInRow - 1) / AnimalsInRow;
        var sheet = new ContactSheet(AnimalsInRow * Ways.Length, rows, TileSize, TileSize);
        ((SkippingClock)Runtime.Current.Options.RealClock).Stop();
        while (_turn < Turns)
        {
            // Update ends the turn during this pass, so its number is kept from before.
            var (turn, isShown) = (_turn, _frame == FramesEach - 1);
            ContactSheet.Pass(device, isShown);
            if (!isShown)
                continue;

            // Turn 14 is animal 3 and way 2, and goes to column 3 % 3 * 4 + 2 = 2 of row 1.
            var (animal, way) = (turn / Ways.Length, turn % Ways.Length);
            var feet = Camera.Main!.WorldToScreenPoint(_match.Own.Transform.Position);
            // The offset counts from the middle of the screen, so feet in the middle give -100.
            // The tile starts 50 pixels below the feet.
            var left = (int)(feet.X - (Screen.Size.X + TileSize) / 2);
            sheet.Add(device, left, (int)feet.Y - TileSize / 4, animal % AnimalsInRow * Ways.Length + way, animal / AnimalsInRow);
        }

        sheet.Save(file);
    }

    protected override void Update()
    {
        if (_turn >= Turns || !_match.IsReady)
            return;

        var way = Ways[_turn % Ways.Length];
        // Happens once per animal. The other ways follow without a new warp, each from where the
        // last one ended.
        if (_frame == 0 && way == Ways[0])
        {
            StagedMatch.Face(_match.Own, Place, distance: 20);
            var character = GameCore.Config.Find<CharactersConfigObject>()!.GetCharacter(Animals[_turn / Ways.Length].ToCharacterId()!, index: 0)!;
            _match.Own.GetComponent<PlayerRendererController>()!.Renderer!.SetupCharacterRenderer(character, character.Skin.Model!);
        }

        if (way == Vector2.Zero)
            _match.Holders.InputHolder.StopMoveInput();
        else
            _match.Holders.InputHolder.MoveInput(way);

        if (++_frame < FramesEach)
            return;

        _frame = 0;
        _turn++;
    }
}
