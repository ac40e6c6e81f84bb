using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.LiveOps.Pages;

namespace Game.Screens.Pages;

/// <summary>A page with its pictures, from loading to closing.</summary>
/// <param name="origin">The server from which a page that is kept as a file was downloaded.</param>
public sealed partial class ShownPage(string address, Uri? origin = null)
{
    private const int MostPictures = 20;

    /// <summary>Seconds that the text waits for its pictures. Pictures that come later would move the text under the player's finger.</summary>
    private const double SecondsForPictures = 1;

    private static readonly string[] ShapeMarks = ["@media", "background-image-"];

    [Dependency] private static partial IPictureDecoder? Decoder { get; }
    [Dependency] private static partial IRenderDevice? Device { get; }

    private readonly CancellationTokenSource _closing = new();
    private readonly PagePictures _pictures = new(Decoder);

    public string Address => address;
    public PageSource Source { get; } = new(address, origin);

    [Bind] public ObservableList<PageCard> Cards { get; } = [];
    [Bind] public partial bool IsLoading { get; private set; } = true;

    /// <summary>The number of pictures that could not be loaded, once all of them were tried.</summary>
    public Task<int> MissingPictures { get; private set; } = Task.FromResult(0);

    /// <summary>Whether some styles are only for wide windows, or only for upright ones.</summary>
    public bool HasShapes { get; private set; }

    public IEnumerable<PageTarget> Targets => Cards.SelectMany(static card => card.Blocks).OfType<PageTarget>();

    /// <param name="screen">The window's size in design units.</param>
    /// <returns>False if there is no page at the address.</returns>
    /// <exception cref="OperationCanceledException">The player has closed the page.</exception>
    public async Task<bool> Load(Vector2 screen)
    {
        var html = await Source.ReadPage();
        var page = html == null ? null : await Task.Run(() => DomParser.Read(html, screen, new PageColors()));
        _closing.Token.ThrowIfCancellationRequested();
        if (page == null)
        {
            IsLoading = false;
            return false;
        }

        HasShapes = Array.Exists(ShapeMarks, mark => html!.Contains(mark, StringComparison.OrdinalIgnoreCase));
        PageCard[] cards = [.. PageBuilder.Build(page, isPortrait: screen.Y >= screen.X)];
        MissingPictures = ShowPictures([.. cards.SelectMany(static card => card.Blocks).OfType<PagePicture>()]);
        await Task.WhenAny(MissingPictures, GameTask.Delay(SecondsForPictures, Clock.Unscaled, _closing.Token));
        _closing.Token.ThrowIfCancellationRequested();
        IsLoading = false;

        // One card per frame, so that a long page costs no single frame much.
        foreach (var card in cards)
        {
            Cards.Add(card);
            await GameTask.NextFrame(_closing.Token);
        }

        return true;
    }

    /// <summary>Takes over the links that the game has changed in another version of the page.</summary>
    public void TakeLinks(ShownPage other)
    {
        foreach (var target in Targets.Where(static target => target.Id.Length > 0))
        {
            if (other.Targets.FirstOrDefault(same => same.Id == target.Id) is { } same)
                (target.Address, target.IsEnabled) = (same.Address, same.IsEnabled);
        }
    }

    public void Close()
    {
        _closing.Cancel();
        Cards.Clear();
        Discard().Forget();
    }

    private async Task<int> ShowPictures(PagePicture[] pictures)
    {
        var missing = 0;
        var files = pictures.Select(static picture => picture.Name).Distinct().Take(MostPictures).ToDictionary(static name => name, Source.ReadPicture);
        foreach (var picture in pictures)
        {
            var file = files.TryGetValue(picture.Name, out var reading) ? await reading : null;
            if (_closing.IsCancellationRequested)
                return 0;

            picture.Picture = file == null ? null : await Decode(picture.Name, file);
            missing += picture.Picture == null ? 1 : 0;
        }

        if (Device is { } device)
            _pictures.PrepareRest(device, _closing.Token).OrCanceled().Forget();

        return missing;
    }

    private async Task<MovingPicture?> Decode(string name, byte[] file)
    {
        try
        {
            var isMoving = Path.GetExtension(name) == ".gif";
            await Task.Run(() => _pictures.Decode(isMoving ? new GifConfig { Location = name, Data = file } : new ImageConfig { Location = name, Data = file }));
            if (Device is { } device)
                await _pictures.Prepare(device, _closing.Token);

            return _pictures.Find(name);
        }
        catch (InvalidDataException exception)
        {
            Log.Warning(exception.Message);
            return null;
        }
    }

    /// <summary>Frees the pictures after the present frame, which may still draw them, and after the last download.</summary>
    private async Task Discard()
    {
        await MissingPictures.OrCanceled();
        await GameTask.NextFrame();
        _pictures.Clear();
    }
}
