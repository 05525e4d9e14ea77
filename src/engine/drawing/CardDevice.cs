/*
 * Draws a picture's quads through an SDL renderer, on a window or on a surface in memory. Draw
 * takes the views in order, splits each one's quads into runs that share an atlas page and sends a
 * run as one geometry call. Fading groups and blurred views are first put together on off-screen
 * layers, then laid over the picture. Layers and indices are kept between pictures; a layer keeps
 * the size that Screen had when it was made until DropLayers frees it.
 */
using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>Hands the quads to a graphics card: one call for all that follow each other on the same atlas page.</summary>
internal sealed unsafe class CardDevice(SDL_Renderer* renderer) : DrawingDevice
{
    // Adds up, alpha too: so a picture is put together from weighted copies.
    private static readonly SDL_BlendMode sum = SDL_ComposeCustomBlendMode(
        SDL_BlendFactor.SDL_BLENDFACTOR_ONE, SDL_BlendFactor.SDL_BLENDFACTOR_ONE, SDL_BlendOperation.SDL_BLENDOPERATION_ADD,
        SDL_BlendFactor.SDL_BLENDFACTOR_ONE, SDL_BlendFactor.SDL_BLENDFACTOR_ONE, SDL_BlendOperation.SDL_BLENDOPERATION_ADD);

    private const int FadingLayer = 4;

    /// <summary>
    /// By number: full, half, quarter, quarter and full size. The first four serve the blur; fading
    /// groups have their own, because a blurred view may be drawing on number 0 meanwhile.
    /// </summary>
    private readonly SDL_Texture*[] layers = new SDL_Texture*[5];
    private SDL_Surface* memory;
    private int[] indices = [];

    public SDL_Renderer* Renderer { get; private set; } = renderer;

    public bool IsOpen => Renderer != null;

    /// <summary>So many calls the last picture took.</summary>
    public int Calls { get; private set; }

    /// <summary>The drawing library's own way without a card, to compare with.</summary>
    public static CardDevice Plain(int width, int height)
    {
        var memory = SDL_CreateSurface(width, height, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888);
        return new CardDevice(SDL_CreateSoftwareRenderer(memory)) { memory = memory, Frame = new SDL_Rect { w = width, h = height } };
    }

    public override void Draw(QuadList quads, List<CameraView> views)
    {
        Calls = 0;
        // SDL keeps scale, viewport and clip for each target. The window's are reset here, since
        // the last picture left its own behind.
        SDL_SetRenderTarget(Renderer, null);
        SDL_SetRenderScale(Renderer, 1, 1);
        SDL_SetRenderViewport(Renderer, null);
        SDL_SetRenderClipRect(Renderer, null);
        Clear(255);

        // While the window is being pulled the picture is stretched.
        var scale = Frame.w / (float)Screen.Width;
        // SDL multiplies the viewport by the scale, so the corner is divided first: with Frame.x
        // 100 and scale 2, x is 50 and lands on pixel 100.
        var place = new SDL_Rect { x = (int)(Frame.x / scale), y = (int)(Frame.y / scale), w = Screen.Width, h = Screen.Height };
        SDL_SetRenderScale(Renderer, scale, scale);
        SDL_SetRenderViewport(Renderer, &place);
        foreach (var view in views)
        {
            if (view.Blur > 0) DrawSoft(quads, view);
            if (Blur.ShareOf(view.Blur) < 1) Draw(quads, view);
            if (view.Blur > 0) LayOver(view);
        }

        SDL_SetRenderClipRect(Renderer, null);
        SDL_RenderPresent(Renderer);
    }

    public override byte[] Shot()
    {
        SDL_SetRenderTarget(Renderer, null);
        SDL_SetRenderScale(Renderer, 1, 1);
        SDL_SetRenderViewport(Renderer, null);
        var frame = Frame;
        var surface = SDL_RenderReadPixels(Renderer, &frame);
        if (surface == null) throw new InvalidOperationException($"The picture can't be read: {SDL_GetError()}");

        // Encode expects blue, green, red and a spare byte, as XRGB8888 lies in little-endian
        // memory. It copies the pixels, so both surfaces can go afterwards.
        var pixels = SDL_ConvertSurface(surface, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888);
        try
        {
            return Encode(pixels->pixels, pixels->w, pixels->h, pixels->pitch);
        }
        finally
        {
            SDL_DestroySurface(surface);
            SDL_DestroySurface(pixels);
        }
    }

    /// <summary>The card has lost its pictures: they are made again when they are needed.</summary>
    public void Restore()
    {
        DropLayers();
        Atlas.Current.ForgetDevice();
    }

    public override void Dispose()
    {
        // A second call does nothing. Layers go before the renderer, which would free them itself
        // and leave dead pointers; the surface goes last, because the renderer draws into it.
        if (!IsOpen) return;

        DropLayers();
        SDL_DestroyRenderer(Renderer);
        Renderer = null;
        if (memory != null) SDL_DestroySurface(memory);
        memory = null;
    }

    public void DropLayers()
    {
        for (var i = 0; i < layers.Length; i++)
        {
            if (layers[i] != null) SDL_DestroyTexture(layers[i]);
            layers[i] = null;
        }
    }

    private void Draw(QuadList quads, in CameraView view)
    {
        var clip = view.Clip;
        SDL_SetRenderClipRect(Renderer, &clip);
        var (from, end) = (view.From, view.From + view.Count);
        foreach (var fading in quads.Fadings)
        {
            // Relies on fadings in rising order of From. For quads 10 up to 30 and a group from 15
            // up to 18 it draws 10 to 15, the group, then 18 to 30. A group starting inside one
            // just drawn is skipped.
            if (fading.From < from) continue;
            if (fading.From >= end) break;

            Draw(quads, from, fading.From);
            Draw(quads, fading);
            from = fading.End;
        }

        Draw(quads, from, end);
    }

    private void Draw(QuadList quads, int from, int end)
    {
        // Pages A, A, B, A take three calls: sorting them would change what covers what.
        for (int to; from < end; from = to)
        {
            var page = quads.Regions[from].Page;
            for (to = from + 1; to < end && quads.Regions[to].Page == page; to++) { }

            Draw(page, quads.Vertices.AsSpan(from * 4, (to - from) * 4));
        }
    }

    // Put together on a layer of its own; only the part that it fills is laid on the picture.
    private void Draw(QuadList quads, in Fading fading)
    {
        var layer = Layer(FadingLayer, 1);
        var target = SDL_GetRenderTarget(Renderer);
        SDL_SetRenderTarget(Renderer, layer);
        Clear(0);
        Draw(quads, fading.From, fading.End);
        SDL_SetRenderTarget(Renderer, target);

        // The box around the group, kept within the layer and widened to whole pixels: 10.4 to
        // 20.2 gives left 10 and width 11. It is both source and target, as the layer is Screen's
        // size.
        var (low, high) = (new Vector2(layer->w, layer->h), Vector2.Zero);
        foreach (ref readonly var corner in quads.Vertices.AsSpan(fading.From * 4, (fading.End - fading.From) * 4))
            (low, high) = (Vector2.Min(low, corner.Place), Vector2.Max(high, corner.Place));
        var (left, top) = (MathF.Floor(MathF.Max(low.X, 0)), MathF.Floor(MathF.Max(low.Y, 0)));
        var part = new SDL_FRect { x = left, y = top, w = MathF.Min(MathF.Ceiling(high.X), layer->w) - left, h = MathF.Min(MathF.Ceiling(high.Y), layer->h) - top };
        Tint(layer, SDL_BlendMode.SDL_BLENDMODE_BLEND_PREMULTIPLIED, fading.Opacity);
        SDL_RenderTexture(Renderer, layer, &part, &part);
    }

    private void Draw(AtlasPage page, ReadOnlySpan<Vertex> vertices)
    {
        Calls++;
        // Six indices for four corners. The span starts at the run's first corner, so indices
        // count from 0 and one array serves all runs.
        var count = vertices.Length / 4 * 6;
        if (count > indices.Length) MakeIndices(count);
        fixed (Vertex* first = vertices)
        fixed (int* index = indices)
        {
            SDL_RenderGeometryRaw(Renderer, page.On(this),
                (float*)&first->Place, sizeof(Vertex), (SDL_FColor*)&first->Color, sizeof(Vertex), (float*)&first->Point, sizeof(Vertex),
                vertices.Length, (nint)index, count, sizeof(int));
        }
    }

    private void MakeIndices(int count)
    {
        // The length must be a multiple of 6, or the inner loop would run past the end. Growing
        // from 12 to hold 18 gives 24; the second quad reads 4, 5, 6, 4, 6, 7.
        indices = new int[Math.Max(count, indices.Length * 2) / 6 * 6];
        for (int quad = 0, at = 0; at < indices.Length; quad += 4)
            foreach (var corner in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3]) indices[at++] = quad + corner;
    }

    // Draws the view on a layer of its own, shrinks it twice by half and puts it together from shifted copies, first across, then down.
    private void DrawSoft(QuadList quads, in CameraView view)
    {
        SDL_SetRenderTarget(Renderer, Layer(0, 1));
        Clear(0);
        Draw(quads, view);
        SDL_SetRenderClipRect(Renderer, null);
        Copy(Layer(0, 1), Layer(1, 2));
        Copy(Layer(1, 2), Layer(2, 4));

        Span<ushort> weights = stackalloc ushort[Blur.MostWeights];
        // Divided by 4 because the copies are shifted on a layer of a quarter of the size.
        weights = weights[..Blur.Weigh(view.Blur * Screen.Scale / 4, weights)];
        Mix(Layer(2, 4), Layer(3, 4), Vector2.UnitX, weights);
        Mix(Layer(3, 4), Layer(2, 4), Vector2.UnitY, weights);
        SDL_SetRenderTarget(Renderer, null);
    }

    private void LayOver(in CameraView view)
    {
        // Set here too: when the share reaches 1, the sharp view was not drawn and the window
        // still has another clip.
        var clip = view.Clip;
        SDL_SetRenderClipRect(Renderer, &clip);
        var share = Blur.ShareOf(view.Blur);
        var soft = Layer(2, 4);
        Tint(soft, SDL_BlendMode.SDL_BLENDMODE_BLEND_PREMULTIPLIED, share);
        SDL_RenderTexture(Renderer, soft, null, null);
    }

    private void Copy(SDL_Texture* from, SDL_Texture* to)
    {
        SDL_SetRenderTarget(Renderer, to);
        Tint(from, SDL_BlendMode.SDL_BLENDMODE_NONE, 1);
        SDL_RenderTexture(Renderer, from, null, null);
    }

    private void Mix(SDL_Texture* from, SDL_Texture* to, Vector2 along, ReadOnlySpan<ushort> weights)
    {
        SDL_SetRenderTarget(Renderer, to);
        Clear(0);
        // The first weight is for the middle copy, the others serve both sides: three weights make
        // five copies, from -2 to 2. Weights count in 256ths, so 128 and 64 would give 0.25, 0.5,
        // 0.25.
        for (var away = 1 - weights.Length; away < weights.Length; away++)
        {
            Tint(from, sum, weights[Math.Abs(away)] / 256f);
            var place = new SDL_FRect { x = along.X * away, y = along.Y * away, w = from->w, h = from->h };
            SDL_RenderTexture(Renderer, from, null, &place);
        }
    }

    private static void Tint(SDL_Texture* layer, SDL_BlendMode blend, float share)
    {
        SDL_SetTextureBlendMode(layer, blend);
        SDL_SetTextureColorModFloat(layer, share, share, share);
        SDL_SetTextureAlphaModFloat(layer, share);
    }

    private void Clear(byte alpha)
    {
        SDL_SetRenderDrawColor(Renderer, 0, 0, 0, alpha);
        SDL_RenderClear(Renderer);
    }

    private SDL_Texture* Layer(int number, int shrink)
    {
        if (layers[number] == null)
        {
            // Shrink matters only when the texture is made, so a number must be asked for with the
            // same shrink everywhere.
            layers[number] = SDL_CreateTexture(Renderer, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, SDL_TextureAccess.SDL_TEXTUREACCESS_TARGET,
                Math.Max(1, Screen.Width / shrink), Math.Max(1, Screen.Height / shrink));
        }

        return layers[number];
    }
}
