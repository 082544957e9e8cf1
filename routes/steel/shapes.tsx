/*
 * Shows each bar shape as a tile with its diagram, code and name, in the order of `SHAPES`. A tile
 * passes the shape's code to the calculator route, which looks the shape up again by that code.
 */
import { ShapeDiagram } from '#/calc/steel/ShapeDiagram';
import { SHAPES } from '#/calc/steel/shapes';
import { Screen, Tile, Tiles, Txt } from '#/ui/kit';

export default function ShapeGrid() {
  return (
    <Screen>
      <Txt kind="muted">
        Apni drawing me shape code dekhiye, yahan se select kijiye, aur diagram ke notation (A, B,
        C…) ke hisaab se dimensions daal ke cutting length nikaliye.
      </Txt>
      <Tiles>
        {SHAPES.map((shape) => (
          <Tile
            key={shape.code}
            icon={<ShapeDiagram shape={shape} size={92} />}
            label={`Shape ${shape.code}`}
            hint={shape.name}
            to={{ pathname: '/steel/shape/[code]', params: { code: shape.code } }}
          />
        ))}
      </Tiles>
    </Screen>
  );
}
