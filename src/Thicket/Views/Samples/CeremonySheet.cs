using Engine.Rendering;
using Engine.Ui;
using Game.Account.Characters;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>Opens a chest, "Ceremony.chest_8"; as a picture, shows moments from its landing to its last reward.</summary>
[View]
internal sealed partial class CeremonySheet : Behaviour, IView, IPictured
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial AudioSystem Audio { get; }

    private const string Prefix = "Ceremony.";
    private const int Columns = 4, Rows = 4;
    private const int FramesBetweenRewards = 22;

    /// <summary>The frames of the landing and of the burst that say most.</summary>
    private static readonly int[] Chest = [18, 27, 36, 70], Burst = [12, 30, 36, 44, 56];

    public static bool Show(string name)
    {
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase))
            return false;

        Audio.AddBank("ChestSounds", Assets.Load<AudioBank>("ChestSounds")!).Forget();
        var account = SampleScreens.LogIn();
        foreach (var animal in (string[])["cat", "lion", "gorilla"])
            CharacterRules.Earn(account, animal, 12);

        account.Chests.Data.MatchChests.Add(new DataChest { Type = name[Prefix.Length..], League = 5, UnlockTimestamp = 1 });
        SampleScreens.Open<OpenChestViewController>(account);
        new SceneObject(name).AddComponent<CeremonySheet>();
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        var size = Runtime.Current.Get<Screen>().Size;
        var sheet = new ContactSheet(Columns, Rows, (int)size.X, (int)size.Y);
        var shown = 0;
        Take(Chest);
        Tap();
        Take(Burst);
        while (shown < Columns * Rows)
        {
            Take([8, FramesBetweenRewards * 4]);
            Tap();
            Take([]);
        }

        sheet.Save(file);

        void Take(int[] frames)
        {
            for (var frame = 0; frame <= frames.LastOrDefault(FramesBetweenRewards); frame++)
            {
                var isShown = shown < Columns * Rows && frames.Contains(frame);
                ContactSheet.Pass(device, isShown);
                if (isShown)
                    sheet.Add(device, -(int)size.X / 2, 0, shown % Columns, shown++ / Columns);
            }
        }
    }

    private static void Tap() => Runtime.Current.Scenes.FindAll<Button>().First(static button => button.SceneObject.Name == "screen").Click();
}
