using Engine.Rendering;
using Engine.Ui;
using Game.Metagame.Collections;

namespace Game.Screens.Collections;

/// <summary>Draws the pictures of an album one after the other, so that no frame has to wait for a whole page of them, and keeps them while the album is in use.</summary>
internal sealed class AlbumPainter
{
    /// <summary>So many are made ready on other cores by the time it is their turn.</summary>
    private const int Ahead = 8;

    /// <summary>In frames.</summary>
    private const int MostPatience = 20;

    private readonly Dictionary<object, (Sprite? Picture, Texture? Texture)> _ready = [];
    private readonly List<object> _waiting = [];
    private readonly Dictionary<object, long> _begun = [];
    private readonly Changes _changes = new();
    private int _viewers;
    private bool _isPainting;

    /// <summary>A land, as soon as it is drawn. Whoever asks within a binding hears of that.</summary>
    public Sprite? Show(Sprite? land) => land.Exists() ? Find(land) : null;

    /// <inheritdoc cref="Show(Sprite?)"/>
    public Sprite? Show(CollectionFigure? figure) => figure == null ? null : Find(figure);

    /// <summary>Has the pictures of a set drawn that are likely to be wanted.</summary>
    public void Prepare(AlbumSet set)
    {
        var picture = set.Picture;
        if (!picture.Exists())
            return;

        Want(picture.Land);
        Want(picture.Front);
        foreach (var card in set.Cards.Where(static card => card.IsStuck))
            Want(card.Painted);
    }

    /// <summary>Keeps all pictures until the result is disposed of, and so are those of all others who look at cards.</summary>
    public IDisposable Keep() => new Viewer(this);

    private Sprite? Find(object picture)
    {
        _changes.Read();
        if (_ready.TryGetValue(picture, out var known))
            return known.Picture;

        // What somebody looks at comes before what he may look at.
        _waiting.Remove(picture);
        _waiting.Insert(0, picture);
        Begin();
        return null;
    }

    private void Want(object? picture)
    {
        if (picture == null || _ready.ContainsKey(picture) || _waiting.Contains(picture))
            return;

        _waiting.Add(picture);
        Begin();
    }

    private void Begin()
    {
        if (!_isPainting)
            Paint().Forget();
    }

    private void LetGo()
    {
        _waiting.Clear();
        _begun.Clear();
        _ready.Clear();
    }

    private bool IsPrepared(object picture)
    {
        var frame = Runtime.Current.Time.FrameCount;
        var isNew = _begun.TryAdd(picture, frame);

        // Other cores may have more important things to do than to draw.
        if (picture is Sprite land)
            return land.Prepare().IsCompleted || frame > _begun[picture] + MostPatience;

        // Nobody tells when a mesh is made; a frame or more is mostly enough.
        if (isNew && ((CollectionFigure)picture).Model is var model && model.Exists())
            model.Prepare();

        return !isNew;
    }

    private async Task Paint()
    {
        _isPainting = true;
        try
        {
            while (true)
            {
                await GameTask.NextFrame();
                if (_waiting.Count == 0)
                    return;

                // Whatever is still on another core lets others go before.
                object[] prepared = [.. _waiting.Take(Ahead).Where(IsPrepared)];
                if (prepared is not [var wanted, ..])
                    continue;

                _waiting.Remove(wanted);
                _begun.Remove(wanted);
                var picture = wanted is CollectionFigure figure ? figure.Picture : (Sprite)wanted;
                _ready[wanted] = (picture, picture.Exists() ? picture.Texture : null);
                _changes.Raise();
            }
        }
        finally
        {
            _isPainting = false;
        }
    }

    private sealed class Viewer : IDisposable
    {
        private AlbumPainter? _painter;

        public Viewer(AlbumPainter painter)
        {
            _painter = painter;
            painter._viewers++;
        }

        public void Dispose()
        {
            if (_painter is { } painter && --painter._viewers == 0)
                painter.LetGo();

            _painter = null;
        }
    }
}
