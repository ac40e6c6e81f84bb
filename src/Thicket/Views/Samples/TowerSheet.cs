using System.Globalization;
using Engine.Rendering;
using Game.Account.TowerOfFortune;
using Game.Screens.Navigation;
using Game.Screens.TowerOfFortune;
using Protos;

namespace Thicket.Views;

/// <summary>
/// Shows the tower of fortune after 7 floors, "Tower.7", in front of the guard, "Tower.7.Guard", and after the guard was paid, "Tower.7.Paid".
/// "Tower.7.Door.1" opens a door and continues to the next floor, "Tower.7.Caught.1" finds the guard behind it, with several moments in a picture.
/// </summary>
[View]
internal sealed class TowerSheet : Behaviour, IView, IPictured
{
    private const int Columns = 4, Rows = 4;
    private const int FramesToArrive = 100;

    private static readonly string[] Doors = ["first", "second", "third", "fourth"];

    /// <summary>The frames of the pictures, counted from the tap: the door, its content, the other doors, and the flight.</summary>
    private static readonly int[] Climb = [10, 24, 60, 130, 170, 280, 310, 360, 395, 408, 420, 430, 440, 455, 475, 520], Capture = [10, 16, 24, 40, 60, 90, 118, 122, 126, 130, 134, 140, 146, 155, 170, 200];

    private int[] _moments = [];
    private int _door;

    public static bool Show(string name)
    {
        if (name.Split('.') is not ["Tower", var number, .. var page] || !int.TryParse(number, CultureInfo.InvariantCulture, out var level))
            return false;

        var account = SampleScreens.LogIn();
        TowerSamples.Furnish(account, level, isCaught: page is ["Guard" or "Paid"]);
        if (page is ["Paid"])
            TowerRules.Continue(account);

        if (page is [("Door" or "Caught") and var kind, var door])
        {
            var sheet = new SceneObject(name).AddComponent<TowerSheet>();
            (sheet._moments, sheet._door) = (kind == "Door" ? Climb : Capture, int.Parse(door, CultureInfo.InvariantCulture) - 1);
            var first = kind == "Door" ? new Reward { Category = RewardCategory.Chest, Type = "chest_3", Amount = 1 } : new Reward { Category = RewardCategory.Bomb };
            Runtime.Current.Get<SampleServer>().Answer("metagame.towerOfFortuneHandler.chooseCard", _ => new RewardList
            {
                Rewards =
                {
                    first, new Reward { Category = RewardCategory.Character, Type = "lion", Amount = 4 }, new Reward { Category = kind == "Door" ? RewardCategory.Bomb : RewardCategory.Currency, Type = "hard", Amount = 5 },
                    new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 40 },
                },
            });
        }

        SampleScreens.Open<TowerOfFortuneViewController>(account);
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        for (var frame = 0; frame < FramesToArrive; frame++)
            ContactSheet.Pass(device, isDrawn: false);

        Runtime.Current.Scenes.FindAll<ToFDoorController>().First(door => door.SceneObject.Name == Doors[_door]).Click();
        var sheet = new ContactSheet(Columns, Rows);
        sheet.Follow(device, _moments);
        sheet.Save(file);
    }
}
