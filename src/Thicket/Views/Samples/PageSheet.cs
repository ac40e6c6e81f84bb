/*
 * Opens the same side bar page for the animals of the configuration and collects their pictures on
 * one contact sheet. Show grants the animals to the account, remembers them with the page and
 * opens the first one. Save relies on that first page being open: it photographs it, then opens,
 * photographs and closes one page for each further animal.
 */
using Engine.Rendering;
using Engine.Ui;
using Game.Account.Characters;
using Game.Metagame;
using Game.Screens.Characters;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>Shows one kind of page for every animal, side by side: "Pages.Info", "Pages.Cosmetics". A window shows only the first animal.</summary>
[View]
internal sealed partial class PageSheet : Behaviour, IView, IPictured
{
    [Dependency] private static partial SceneWireframe Wireframe { get; }

    private const string Prefix = "Pages.";
    private const int Columns = 4, FramesToSettle = 220;

    private CharSideBarButton _page;
    private string[] _animals = [];

    public static bool Show(string name)
    {
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase) || !Enum.TryParse<CharSideBarButton>(name[Prefix.Length..], ignoreCase: true, out var page))
            return false;

        var account = SampleScreens.LogIn();
        // Earns the animals before a page opens, so that the pages show them as owned.
        foreach (var animal in account.Config.CharacterConfig.Chars)
            CharacterRules.Earn(account, animal.Id, 12);

        var sheet = new SceneObject(name).AddComponent<PageSheet>();
        (sheet._page, sheet._animals) = (page, [.. account.Config.CharacterConfig.Chars.Select(static animal => animal.Id)]);
        SampleScreens.Open<CharacterStatsSideBarViewController>(account, new CharacterDetails(sheet._animals[0], page));
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        var size = Runtime.Current.Get<Screen>().Size;
        // Rounds the number of rows up: 9 animals in 4 columns give (9 + 3) / 4 = 3 rows.
        var sheet = new ContactSheet(Columns, (_animals.Length + Columns - 1) / Columns, (int)size.X, (int)size.Y);
        for (var i = 0; i < _animals.Length; i++)
        {
            // The first animal's page is already open from Show, so only later ones are opened
            // here.
            if (i > 0)
                Runtime.Current.Get<Game.Screens.Screens>().Open<CharacterStatsSideBarViewController>(new CharacterDetails(_animals[i], _page)).Forget();

            // Lets the page settle without the cost of drawing each frame.
            for (var frame = 0; frame < FramesToSettle; frame++)
                ContactSheet.Pass(device, isDrawn: false);

            // Redraws the models, which have no pictures yet if they appeared in a frame that was not drawn.
            foreach (var image in Runtime.Current.Scenes.FindAll<Image>())
                image.SetMeshDirty();

            ContactSheet.Pass(device, isDrawn: true);
            ContactSheet.Pass(device, isDrawn: true);
            // Shifts the picture left by half the window's width and places it by index: animal 5
            // goes to column 1, row 1.
            sheet.Add(device, -(int)size.X / 2, 0, i % Columns, i / Columns);
            // Closes only what this loop opened, so the first page stays beneath and pages do not
            // pile up.
            if (i > 0)
                Wireframe.OnBackPressed();
        }

        sheet.Save(file);
    }
}
